/*
 * Covers picking from a bin, printing a shelf label and creating picks from the menu. The first
 * test is one long chain: the pick changes the quantities, a new scan reads them back, the shelf
 * location leads to the label list, and the printer setup returns to that list after printing. The
 * second test repeats no screen of the first in detail but checks where a personal device sends
 * its requests.
 */
import { expect, test, type App } from './journey'

const oats = '012345678905'

async function chooseFromMenu(app: App, entry: string) {
  await app.page.getByRole('button', { name: 'More' }).click()
  await app.page.getByText(entry, { exact: true }).click()
}

test('an item is picked from its bin, and a missing shelf label of another item is printed', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool()
  const item = app.screen('item-lookup')
  await app.scan(oats)
  await item.getByRole('button', { name: '001/001/001' }).click()
  await expect(page.getByRole('dialog')).toContainText('Dept 92 Dry Goods')
  await app.type(page.getByRole('dialog').getByRole('textbox'), '0')
  // A quantity of zero is refused and the dialog stays open, so the next entry goes into the same
  // field.
  await page.getByRole('button', { name: 'PICK' }).click()
  await expect(page.getByText('Please enter a quantity greater than zero')).toBeVisible()
  await app.type(page.getByRole('dialog').getByRole('textbox'), '3')
  await page.getByRole('button', { name: 'PICK' }).click()
  await expect(page.getByText('Pick Successful')).toBeVisible()
  await app.scan(oats)
  // The item starts with 4 in the bin, 10 on hand and 6 on the sales floor. Picking 3 gives 4 - 3
  // = 1 and 6 + 3 = 9, while the quantity on hand stays 10 because the goods are only moved.
  await expect(item).toContainText(/1\s*Bin\s*10\s*On Hand\s*9/)

  await item.getByRole('button', { name: '0092-0001-0001' }).click()
  const list = app.screen('print-mod-label')
  await expect(list).toContainText('Rolled Oats')
  await app.scan('400509201582', 'LABEL-TYPE-CODE39')
  const row = list.locator('.located')
  await expect(row).toContainText('Ginger Biscuits Imported')
  await expect(row).toBeInViewport()
  // The list is scrolled back so that the second scan has to bring the row into view again.
  // Otherwise the row would still be visible from the first scan.
  await list.locator('.scroll').evaluate((rows) => rows.scrollTo(0, 0))
  await expect(row).not.toBeInViewport()
  await app.scan('400509201582', 'LABEL-TYPE-CODE39')
  await expect(row).toBeInViewport()
  await row.getByRole('button', { name: 'PRINT' }).click()
  const setup = app.screen('printer-setup')
  // The options of a closed selection list do not count as visible, so the test waits until one is
  // attached.
  await expect(setup.getByRole('option').first()).toBeAttached()
  await app.scan('00A0F8123456', 'LABEL-TYPE-CODE128')
  await setup.getByRole('combobox').selectOption('SHELF LABEL')
  await setup.getByRole('button', { name: 'Print', exact: true }).click()
  await expect(list).toBeVisible()
  await expect.poll(async () => (await simulator.requests('printLabel')).length).toBe(1)
  const [print] = await simulator.requests('printLabel')
  expect(print!.body).toMatch(/>0092<.*>0005<.*>0003</)
})

test('a personal device creates picks through the gateway', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ device: 'personal' })
  await app.startSalesFloorTool()
  await app.scan(oats)
  await app.screen('item-lookup').waitFor()
  await chooseFromMenu(app, 'Create Pick')
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Pick created')).toBeVisible()
  await chooseFromMenu(app, 'Pick on Demand')
  await page.getByLabel('Department').check()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Pick on Demand submitted')).toBeVisible()

  // The method requests reads its simulator through this, which it would lose if it were passed to
  // map unbound. The index that map adds is ignored.
  const [pick, onDemand] = await Promise.all(
    ['createPick', 'oruExceptionsOnDemand'].map(simulator.requests.bind(simulator)),
  )
  expect(pick![0]!.url).toMatch(/^https:\/\/gateway\./)
  expect(
    JSON.parse(onDemand![0]!.body).oruExceptionsOnDemandRequest.OruExceptionsOnDemandInput,
  ).toMatchObject({
    departmentExceptions: true,
    categoryExceptions: false,
  })
})
