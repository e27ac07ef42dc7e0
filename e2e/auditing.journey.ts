/*
 * Three separate journeys about the contents of bins: an audit with a pick in the middle, an audit
 * reached from a department's count in another country, and the binning of several pallets at once
 * in a club. Each sets up the simulator where it needs a special store, then starts the app and
 * works through the screens. Expectations between the scans hold the journey back until the app
 * has dealt with the previous one.
 */
import { expect, test } from './journey'

const NOODLES = '070920103789'
const BIN = 'LABEL-TYPE-CODE128'

test('a bin is audited, and an item is picked from it during the audit', async ({ app, simulator }) => {
  const { page } = app
  await app.start()
  await app.choose('Auditing')
  await app.screen('auditingDepts').getByText('Dry Goods').click()
  await expect(app.screen('auditingBins')).toContainText('Case - Backroom')
  await app.scan('B001001003', BIN)
  const audit = app.screen('auditingMain')
  await expect(audit.getByRole('button', { name: 'Finalize' })).toBeEnabled()
  await app.scan(NOODLES)
  // Each scan adds 24, so two scans make 48. Picking 6 leaves 42, and that is the quantity the
  // finalized audit must send.
  await expect(audit.getByRole('textbox')).toHaveValue('24')
  await app.scan(NOODLES)
  await expect(audit.getByRole('textbox')).toHaveValue('48')

  await audit.getByRole('button', { name: 'More', expanded: false }).click()
  await audit.getByRole('button', { name: 'Pick Item' }).click()
  await app.type(page.getByRole('dialog').getByRole('textbox'), '6')
  // The exact name is needed, because "Pick" would otherwise match "Pick Item" too.
  await page.getByRole('button', { name: 'Pick', exact: true }).click()
  await expect(page.getByText('Partial pick successful')).toBeVisible()
  await expect(audit.getByRole('textbox')).toHaveValue('42')

  await audit.getByRole('button', { name: 'Finalize' }).click()
  await page.getByRole('button', { name: 'Yes' }).click()
  // Either list is accepted as the place to which the app returns.
  await expect(app.screen('auditingBins').or(app.screen('auditingDepts'))).toBeVisible()
  const [count] = await simulator.requests('finalizeAudit')
  expect(count!.body).toContain('auditQty>42</')
})

test('outside the US, the bins of a department’s count are audited', async ({ app, simulator }) => {
  const { page } = app
  // The country has to be set before the app starts.
  await simulator.store({ country: 'MX' })
  await app.startSalesFloorTool()
  await app.choose('Counts')
  await page.getByText('Dry Goods').click()
  await page.getByRole('tab', { name: 'Backroom' }).click()
  // A locator is looked up anew at each use, so the same one opens the bin now and shows at the
  // end that it has left the list.
  const bin = page.getByText('001/001/003')
  await bin.click()
  const finalize = app.screen('auditingMain').getByRole('button', { name: 'Finalize' })
  await expect(finalize).toBeEnabled()
  await app.scan(NOODLES)
  await expect(app.screen('auditingMain')).toContainText('Mac & Cheese')
  await finalize.click()
  await page.getByRole('button', { name: 'Yes' }).click()
  // The tab is awaited first, because an element also counts as hidden on a screen that lacks the
  // list altogether.
  await expect(page.getByRole('tab', { name: 'Backroom' })).toBeVisible()
  await expect(bin).toBeHidden()
})

test('a club’s pallets are binned together on a personal device', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18', device: 'personal', user: { domain: 'club' } })
  await app.start()
  await app.choose('Binning')
  const pallets = app.screen('start-binning')
  await pallets.getByRole('tab', { name: 'Multiple' }).click()
  for (const id of ['880001', '880002']) {
    // The label carries two leading zeros that the screen leaves out: 00880001 is shown as ID
    // 880001.
    await app.scan(`00${id}`, BIN)
    await expect(pallets).toContainText(`ID ${id}`)
  }
  await pallets.getByRole('button', { name: 'Next' }).click()
  await expect(app.screen('select-pallet')).toContainText('Scan/Enter Zone, Aisle and Section')
  await page.getByRole('banner').getByRole('button', { name: 'Search' }).click()
  await app.type(page.getByPlaceholder('Scan/Enter Bin #'), 'A12')
  await page.keyboard.press('Enter')
  await app.screen('multi-bin-select').getByText('A12-3').click()
  await expect(page.getByText('Pallets binned successfully')).toBeVisible()
  await expect(pallets).toBeVisible()
  // Both pallets must travel in one request, not one each.
  expect(await simulator.requests('binPallet')).toHaveLength(1)
})
