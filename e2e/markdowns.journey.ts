/*
 * Marks items down and prints their labels, once for single items and once for several units under
 * one markdown, and then corrects a markdown. Each test stores the site, country and items before
 * the app starts, because the scanner is reached through the start-up. The link to a printer is
 * state that lasts between markdowns: it is set up once, and later labels skip the setup. The
 * checks at the end count the requests, so a double tap that submits twice is noticed.
 */
import { expect, test, type App } from './journey'

const oats = '012345678905'

async function openScanner(app: App) {
  await app.startSalesFloorTool()
  await app.screen('main-sales-floor-tool').getByText('Pelk', { exact: true }).click()
  await expect(app.screen('vesk-item-scanner')).toContainText('Scan Item')
}

/** Taps a button twice. The second tap must not print a second label. */
async function pressTwice(app: App, state: 'vesk-single-markdown' | 'vesk-printer-setup', name: string) {
  await app.screen(state).getByRole('button', { name, exact: true }).dblclick()
}

// The loop registers a separate test for each kind of device. The steps are identical, and the
// route of the lookups is what differs.
for (const device of ['store', 'personal']) {
  test(`an item is marked down, and its label printed, on a ${device} device`, async ({ app, simulator }) => {
    const { page } = app
    await simulator.store({ site: '5722', country: 'UK', device, items: [{ upc: oats, retail: 2.99 }] })
    await openScanner(app)
    await simulator.forget()
    const form = app.screen('vesk-single-markdown')
    await app.scan(oats)
    await form.getByText('Dented').click()
    await pressTwice(app, 'vesk-single-markdown', 'Print Label')
    await expect(app.screen('vesk-printer-setup')).toBeVisible()
    await app.scan('00-A0-F8-C1-D2-E3', 'LABEL-TYPE-CODE128')
    await pressTwice(app, 'vesk-printer-setup', 'Print')
    await expect(page.getByText('Label Printed')).toBeVisible()
    await expect(app.screen('vesk-item-scanner')).toBeVisible()

    // The printer is linked, so the label is printed without the printer setup.
    await app.scan(oats)
    await form.getByText('Item Packaging').click()
    await pressTwice(app, 'vesk-single-markdown', 'Print Label')
    await expect(app.screen('vesk-item-scanner')).toBeVisible()

    // Gives the parsed bodies of an operation in the order in which they were logged.
    const sent = async (operation: string) =>
      (await simulator.requests(operation)).map(({ body }) => JSON.parse(body))
    const suggestion = { originalPrice: 2.99, iteration: 1 }
    // Two entries are expected because two markdowns were made. Four would mean that the second
    // tap of a double tap had been accepted.
    expect(await sent('suggestPrice')).toMatchObject([suggestion, suggestion])
    const label = { eventCode: 1625, iteration: 1, barcode: null }
    // The reason follows the choice in the form: 'Dented' is sent as 0 and 'Item Packaging' as 1.
    expect(await sent('orchestration')).toMatchObject([
      { ...label, damageEntry: { level: 0, reason: 0, markdownType: 0 } },
      { ...label, damageEntry: { level: 0, reason: 1, markdownType: 0 } },
    ])
    // The scanned address appears in lower case in the name of the printer.
    expect((await sent('orchestration'))[0].printerName).toContain('00-a0-f8-c1-d2-e3')
    // Each item is looked up after its scan. Its price is read again before the markdown is recorded.
    const lookups = await simulator.requests('GetProductOffering')
    expect(lookups).toHaveLength(4)
    // Comparing the two conditions covers both devices: on a personal device each lookup must go
    // through the gateway, on a store device none may.
    expect(lookups.every(({ url }) => url.includes('gateway') === (device === 'personal'))).toBe(true)
  })
}

test('in a markdown of several weighed units, each label is scanned, and a markdown can be corrected', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const markdown = { replenishedByUnit: true }
  const items = [{ upc: '20417300000', description: 'APPLES', markdown }]
  await simulator.store({ site: '5722', country: 'UK', items })
  await openScanner(app)
  await page.getByRole('button', { name: 'More' }).click()
  await page.getByText('Connect Printer').click()
  // The printer is linked from the menu before any markdown, so its setup does not interrupt the
  // scans of the units.
  await app.scan('00-A0-F8-C1-D2-E3', 'LABEL-TYPE-CODE128')
  await app.screen('vesk-printer-setup').getByRole('button', { name: 'Setup' }).click()
  await expect(app.screen('vesk-item-scanner')).toBeVisible()

  // The three labels of this test begin with 204173, like the stored item, and differ in their
  // last digits. Each unit has its own label.
  await app.scan('204173502990')
  const form = app.screen('vesk-single-markdown')
  await app.type(form.getByRole('textbox'), '3')
  await form.getByText('Dented').click()
  await form.getByRole('button', { name: 'Proceed' }).click()
  const units = app.screen('vesk-multiple-scan-item')
  // The scan that opened the form counts as the first unit, so with a quantity of 3 the app asks
  // for 2/3 and then 3/3. The third scan finishes the markdown without a further tap.
  await expect(units).toContainText('Scan Item 2/3')
  await app.scan('204173503997')
  await expect(units).toContainText('Scan Item 3/3')
  await app.scan('204173504994')
  await expect(page.getByText('Markdown successful.')).toBeVisible()
  await expect(app.screen('vesk-item-scanner')).toBeVisible()

  await page.getByRole('button', { name: 'More' }).click()
  await page.getByText('Markdown Correction').click()
  await expect(app.screen('vesk-markdown-correction-scanner')).toBeVisible()
  await app.scan('4990000123', 'LABEL-TYPE-CODE128')
  await app.screen('vesk-markdown-correction').getByRole('button', { name: 'Correct Markdown' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Markdown Corrected')).toBeVisible()
  await expect(app.screen('vesk-markdown-correction-scanner')).toBeVisible()
  // The correction needs a confirmation in the dialog and must still be sent once.
  expect(await simulator.requests('markdownCorrection')).toHaveLength(1)
})
