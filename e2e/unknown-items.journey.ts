/*
 * Scans labels of items that the store does not have. One is known to the head office and gets
 * added; the other has to be created through a form, and what was typed there is compared with the
 * request that was sent.
 */
import { expect, test, type App } from './journey'

const fetched = '099999000023'
const nobodyKnows = '099999000016'

test.beforeEach(({ app }) => app.startSalesFloorTool())

test('an item that the head office knows is added to the store, and looked up again', async ({ app }) => {
  await app.scan(fetched)
  await expect(app.page.getByText('UPC 09999900002 added')).toBeVisible()
  await expect(app.screen('item-lookup')).toContainText('Oat Drink Barista')
})

test('a local item is created after vendors were searched twice', async ({ app, simulator }) => {
  const form = await fillForm(app)
  // The second search starts with a vendor already chosen, so the new choice has to replace north
  // in the field.
  for (const name of ['north', 'cedar']) {
    await app.type(form.getByLabel('Vendor'), name)
    await form.getByLabel('Vendor').press('Enter')
    await app.screen('create-local-70-type-vendor').last().getByText(new RegExp(name, 'i')).last().click()
    await expect(form.getByLabel('Vendor')).toHaveValue(new RegExp(name, 'i'))
  }
  await form.getByRole('button', { name: 'Create Item' }).click()
  await expect(app.page.getByText('NOF Local 70-type created')).toBeVisible()
  await expect(app.screen('item-lookup')).toContainText('PLUM & PEAR JAM')

  const { body } = (await simulator.requests('createItemMobileNofSmart'))[0]!
  // Plum & pear jam was typed; it is sent in capitals, with the ampersand escaped for XML.
  expect(body).toContain('<ns:itemDescription>PLUM &amp; PEAR JAM</ns:itemDescription>')
  expect(body).toContain('<ns:baseRetail>3.5</ns:baseRetail>')
  expect(body).toMatch(/<ns:vendorNumber>417\d+</)
  // One press leads past the filled form, straight to the main screen.
  await app.pressBack()
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
})

/** Fills in all fields before the vendor. */
async function fillForm(app: App) {
  await app.scan(nobodyKnows)
  await app.page.getByRole('button', { name: 'CREATE', exact: true }).click()
  const form = app.screen('create-local-70-type').last()
  await app.type(form.getByLabel('Item Description'), 'Plum & pear jam')
  await form.getByLabel('Department').selectOption('92')
  await app.type(form.getByLabel('Pack Quantity'), '6')
  await form.getByLabel('Price').pressSequentially('3.5')
  // The field adds the dollar sign, which the request must leave out: $3.5 is sent as 3.5.
  await expect(form.getByLabel('Price')).toHaveValue('$3.5')
  await app.type(form.getByLabel('Cost'), '2')
  return form
}
