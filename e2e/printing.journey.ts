/*
 * Prints labels and signs from the item screen and checks the requests behind them. The first test
 * sends four label requests, among them a failing one, and compares their amounts; the second
 * checks the address a personal device prints to; the third queues a club's signs and prints them
 * in one go. The helpers open menu entries and link a printer. A printer is linked once per test,
 * so later prints open the setup through the menu alone.
 */
import { expect, test, type App } from './journey'

const printer = '00A0F8123456'

/**
 * The entry must match exactly: Print is also part of Print Signs and Bulk Print, and Playwright
 * refuses to click when a text matches several elements.
 */
async function chooseFromMenu(app: App, entry: string) {
  await app.page.getByRole('button', { name: 'More' }).click()
  await app.page.getByText(entry, { exact: true }).click()
}

/** Opens the printer setup for the item on the screen, and links a printer as soon as scans are accepted. */
async function setUpPrinter(app: App) {
  await chooseFromMenu(app, 'Print')
  // The options of a closed select don't count as visible, so the check is for their presence.
  await expect(app.screen('printer-setup').getByRole('option').first()).toBeAttached()
  await app.scan(printer, 'LABEL-TYPE-CODE128')
}

test('an item’s label is printed once, several times, and at every scan', async ({ app, simulator }) => {
  const { page } = app
  const setup = app.screen('printer-setup')
  const print = setup.getByRole('button', { name: 'Print', exact: true })
  // Lists the amount asked for in each label request, in the order sent, as strings. A body
  // without an amount throws.
  const printed = async () =>
    (await simulator.requests('printLabel')).map(({ body }) => /amount>(\d+)</.exec(body)![1])

  await app.startSalesFloorTool()
  await app.scan('012345678905')
  await expect(app.screen('item-lookup')).toContainText('Rolled Oats')
  // Spoils one request: the first print fails, the next one goes through. The failed request is
  // recorded all the same.
  await simulator.spoil({ operation: 'printLabel', status: 500 })
  await setUpPrinter(app)
  await setup.getByRole('combobox').selectOption('ITEM LABEL')
  await print.click()
  await expect(page.getByText('An error occurred while printing the label')).toBeVisible()

  // The printer linked before the failure is still there, so nothing is scanned this time.
  await chooseFromMenu(app, 'Print')
  await setup.getByRole('combobox').selectOption('USE BY LABEL')
  await print.click()
  const question = page.getByRole('dialog', { name: 'Print: USE BY LABEL' })
  // This label type asks for a number, and the 5 becomes the amount of the request.
  await app.type(question.getByRole('textbox'), '5')
  await question.getByRole('button', { name: 'PRINT' }).click()
  await expect(page.getByText('Label(s) sent to printer')).toBeVisible()

  await chooseFromMenu(app, 'Print')
  await setup.getByRole('combobox').selectOption('SHELF LABEL')
  // With Auto Print on, the scan of another item below prints its label without a further click.
  await setup.getByText('Auto Print').click()
  await print.click()
  await app.scan('070920113371', 'LABEL-TYPE-UPCA')
  // In order: the failed item label, five use-by labels, one shelf label, and the one printed by
  // the scan. It is polled because nothing on the screen announces the last one.
  await expect.poll(printed).toEqual(['1', '5', '1', '1'])
})

test('a personal device prints through the gateway', async ({ app, simulator }) => {
  await simulator.store({ device: 'personal' })
  await app.startSalesFloorTool()
  await app.scan('012345678905')
  await app.screen('item-lookup').waitFor()
  await setUpPrinter(app)
  await app.screen('printer-setup').getByRole('button', { name: 'Print', exact: true }).click()
  await expect(app.page.getByText('Label(s) sent to printer')).toBeVisible()
  const [request] = await simulator.requests('printLabel')
  expect(request!.url).toMatch(/^https:\/\/gateway\./)
})

test('a club’s signs are printed together', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18' })
  await app.startSalesFloorTool()
  await app.scan('012345678905')
  await app.screen('item-lookup').waitFor()
  await chooseFromMenu(app, 'Print Signs')
  const signs = app.screen('print-signs')
  await signs.getByText('7x11 SIGN').click()
  await signs.getByText('Bulk Print').click()
  await app.type(signs.getByRole('textbox'), '2')
  await signs.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Sign successfully added to the bulk print queue')).toBeVisible()
  // Saving puts the signs into the queue and sends nothing yet.
  expect(await simulator.requests('printLabel')).toEqual([])

  await chooseFromMenu(app, 'Bulk Print')
  const queue = app.screen('batch-queue')
  await expect(queue).toContainText('Qty Queued: 2')
  const remove = queue.getByRole('button', { name: 'Remove' })
  await queue.getByRole('button', { name: 'More' }).click()
  await expect(remove).toBeVisible()
  // The back key must close the entry's menu and leave the queue open, since Print All is clicked
  // there next.
  await app.pressBack()
  await expect(remove).toBeHidden()
  await queue.getByRole('button', { name: 'Print All' }).click()
  await expect(page.getByText('Print Job Submitted Successfully')).toBeVisible()
  await chooseFromMenu(app, 'Bulk Print')
  await expect(queue).toContainText('No signs currently queued to be printed')
  // The two queued signs go out in a single request.
  expect(await simulator.requests('printLabel')).toHaveLength(1)
})
