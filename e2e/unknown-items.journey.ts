import { expect, test, type App } from './journey'

const fetched = '099999000023'
const noAnswer = '099999000047'
const nobodyKnows = '099999000016'

test.beforeEach(({ app }) => app.startSalesFloorTool())

test('the head office adds the item, and it is looked up again', async ({ app }) => {
  await app.scan(fetched)
  await expect(app.page.getByText('UPC 09999900002 added')).toBeVisible()
  await expect(app.screen('item-lookup')).toContainText('Oat Drink Barista')
})

test('no answer: once more, then given up in silence', async ({ app, simulator }) => {
  const lookups = () => simulator.requests('hostLookupMobileNofSmart')
  await app.scan(noAnswer)
  await expect(app.page.getByRole('dialog')).toContainText('try adding UPC 09999900004 again')
  await simulator.spoil({ operation: 'hostLookupMobileNofSmart', delay: 60000 })
  await app.page.getByRole('button', { name: 'Try again' }).click()
  await expect(app.page.getByRole('dialog')).toContainText('Retrieving data')
  await expect.poll(async () => (await lookups()).length).toBe(2)
  await app.page.getByRole('button', { name: 'Cancel' }).click()
  await expect.poll(async () => (await lookups())[1]!.dropped).toBe(true)
  await app.page.waitForTimeout(1000)
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

for (const searches of [['north'], ['north', 'cedar']]) {
  test(`a local item is created after searching vendors ${searches.length} times`, async ({
    app,
    simulator,
  }) => {
    const form = await fillForm(app)
    for (const name of searches) {
      await form.getByLabel('Vendor').fill(name)
      await form.getByLabel('Vendor').press('Enter')
      await app.screen('create-local-70-type-vendor').last().getByText(new RegExp(name, 'i')).last().click()
      await expect(form.getByLabel('Vendor')).toHaveValue(new RegExp(name, 'i'))
    }
    await form.getByRole('button', { name: 'Create Item' }).click()
    await expect(app.page.getByText('NOF Local 70-type created')).toBeVisible()
    await expect(app.screen('item-lookup')).toContainText('PLUM & PEAR JAM')

    const { body } = (await simulator.requests('createItemMobileNofSmart'))[0]!
    expect(body).toContain('<ns:itemDescription>PLUM &amp; PEAR JAM</ns:itemDescription>')
    expect(body).toContain('<ns:baseRetail>3.5</ns:baseRetail>')
    expect(body).toMatch(/<ns:vendorNumber>417\d+</)
    await app.pressBack()
    await expect(app.screen('main-sales-floor-tool')).toBeVisible()
  })
}

test('a vendor that was typed but not chosen is required', async ({ app, simulator }) => {
  const form = await fillForm(app)
  await form.getByLabel('Vendor').fill('north')
  await form.getByRole('button', { name: 'Create Item' }).click()
  await expect(form.getByText('Required')).toBeVisible()
  await expect(app.page.getByText('Vendor not found')).toBeVisible()
  expect(await simulator.requests('createItemMobileNofSmart')).toEqual([])
})

test('what is left of an abandoned item does not reach the next one', async ({ app }) => {
  const form = await fillForm(app)
  await form.getByLabel('Vendor').fill('n')
  await form.getByLabel('Vendor').press('Enter')
  await expect(app.page.getByText('Enter at least 3 characters')).toBeVisible()
  await app.pressBack()
  await app.scan('099999000108')
  await app.page.getByRole('button', { name: 'CREATE', exact: true }).click()
  await expect(form).toContainText('09999900010')
  await expect(form.getByLabel('Item Description')).toHaveValue('')
})

/** Up to the vendor. */
async function fillForm(app: App) {
  await app.scan(nobodyKnows)
  await app.page.getByRole('button', { name: 'CREATE', exact: true }).click()
  const form = app.screen('create-local-70-type').last()
  await form.getByLabel('Item Description').fill('Plum & pear jam')
  await form.getByLabel('Department').selectOption('92')
  await form.getByLabel('Pack Quantity').fill('6')
  await form.getByLabel('Price').pressSequentially('3.5')
  await expect(form.getByLabel('Price')).toHaveValue('$3.5')
  await form.getByLabel('Cost').fill('2')
  return form
}
