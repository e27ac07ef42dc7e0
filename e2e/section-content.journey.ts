/*
 * Changes what a section holds: its modular, its flexed items and its reserve pallets. The tests
 * open the section by scanning its label, make the change on the screen and wait for the result.
 * The first two then use changes to reduce the recorded requests to the assigning and removing
 * operations with the numbers in their bodies. They call simulator.forget beforehand, so that
 * their exact lists hold nothing older.
 */
import { expect, test, type App, type Simulator } from './journey'

const oats = '012345678905'
/**
 * Without its check digit, unlike the oats, and therefore scanned as a Code 128 label.
 */
const milk = '07001010241'
const label = 'LABEL-TYPE-CODE128'
/** The section of the oats. */
const section = '40001'

/**
 * Expects the sales floor tool's menu to be open. The zones must be on the screen before the
 * section's label is scanned.
 */
async function openSection(app: App) {
  await app.page.getByText('Modular/Aisle Maintenance').click()
  await expect(app.screen('aisleLocZone')).toContainText('2 Zones')
  await app.scan(section, label)
  const content = app.screen('aisleLocSetup')
  await expect(content).toContainText('A 92-1')
  return content
}

/** The changes that the back end received, in their order. */
const changes = async (simulator: Simulator) =>
  (await simulator.requests())
    .filter(({ operation }) => /^AL(Assign|Remove)/.test(operation))
    .map(({ operation, body }) => [
      operation,
      ...(body.match(/(?<=UPC"?[>:]|modularSectionID"?[>:])\d+/g) ?? []),
    ])

test('a section gets another modular and additional items', async ({ app, simulator }) => {
  await simulator.store({ device: 'personal' })
  await app.startSalesFloorTool()
  await simulator.forget()
  const content = await openSection(app)
  await expect(content).toContainText('DRY GOODS 1')
  await content.getByRole('button', { name: 'Assign Modular' }).click()
  const batch = app.screen('aisleLocScanMod')
  // A modular is found by scanning one of its items: the milk leads to DAIRY 1.
  await app.scan(milk, label)
  await expect(batch).toContainText('DAIRY 1')
  await batch.getByRole('button', { name: 'DONE' }).click()
  // The new modular is awaited first, which proves that the content was loaded again before the
  // old one is looked for.
  await expect(content).toContainText('DAIRY 1')
  await expect(content).not.toContainText('DRY GOODS 1')

  await content.getByRole('tab', { name: 'FLEX' }).click()
  await content.getByRole('button', { name: 'Assign Item' }).click()
  for (const [scanned, name] of [
    [oats, 'Rolled Oats'],
    [milk, 'Whole Milk'],
  ] as const) {
    // The milk names its label type; for the oats, undefined leaves the type to the default of
    // app.scan.
    await app.scan(scanned, scanned === oats ? undefined : label)
    await expect(batch).toContainText(name)
  }
  // A second scan of the same item is refused, so the milk appears once in the request below.
  await app.scan(milk, label)
  await expect(app.page.getByText('Item is already added to list')).toBeVisible()
  await batch.getByRole('button', { name: 'DONE' }).click()
  await expect(app.page.getByText('All items successfully flexed to location')).toBeVisible()
  await expect(content).toContainText(/Rolled Oats[^]*Whole Milk/)

  // The old modular must be removed before the new one is assigned, because the removal applies to
  // all modulars of the section. Both items travel in one request. The milk's 07001010241 appears
  // as 7001010241, without its leading zero.
  expect(await changes(simulator)).toEqual([
    ['ALRemoveAllModularsFromSection', '3109200001'],
    ['ALAssignModularToSection', '3100100001'],
    ['ALAssignUPCToSection', '1234567890', '7001010241'],
  ])
  expect((await simulator.requests()).filter(({ url }) => url.includes(':60402'))).toEqual([])
})

test('an item is flexed to a section from the item screen, and takes the place of another one', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool()
  await app.scan(oats)
  const item = app.screen('item-lookup')
  await item.getByRole('button', { name: 'A92-1' }).first().click()
  // The section already holds three flexed items, Burger Buns among them. It is the one to be
  // replaced.
  await expect(app.screen('aisleLocSetup')).toContainText(/FLEX\s*3[^]*Burger Buns/)
  await app.pressBack()

  // Limited to the header, as a button named More may also occur in the screen's content.
  await page.getByRole('banner').getByRole('button', { name: 'More' }).click()
  await page.getByText('Flex Item', { exact: true }).click()
  const flex = app.screen('aisleLocFlexItem')
  await app.scan(section, label)
  // Choosing an item of the section marks it as the one that makes room.
  await flex.getByRole('button', { name: /Burger Buns/ }).click()
  // Placed just before DONE, so that the record holds nothing but the exchange itself.
  await simulator.forget()
  await flex.getByRole('button', { name: 'DONE' }).click()
  await expect(page.getByText('Item has been successfully flexed to the location')).toBeVisible()
  await expect(item).toContainText(/\+1 more/)
  // Sorted because the order of the two requests is left open here. Without an argument, sort
  // compares the entries as strings, so the assignment comes first.
  expect((await changes(simulator)).sort()).toEqual([
    ['ALAssignUPCToSection', '1234567890'],
    ['ALRemoveAllUPCsFromSection', '7008010652'],
  ])
})

test('a club adds a pallet to a section’s reserve', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18', user: { domain: 'club' } })
  await app.start()
  await page.getByText('Aisle Location').first().click()
  await expect(app.screen('aisleLocZone')).toContainText('2 Zones')
  await app.scan(section, label)
  const content = app.screen('aisleLocSetup')
  await content.getByRole('tab', { name: 'BIN' }).click()
  // Starting from an empty reserve makes the 1 on the tab at the end the pallet added here.
  await expect(content).toContainText('No pallets in Bin.')
  await content.getByRole('button', { name: 'Add' }).click()
  await page.getByRole('button', { name: 'Search' }).click()
  // No field is addressed: the keys go to whatever has the focus, so opening the search must have
  // put it into the input.
  await page.keyboard.type('00042')
  await page.keyboard.press('Enter')
  await expect(content).toContainText(/BIN\s*1[^]*42/)
})
