/*
 * Covers picking in two forms: single items from a bin on a personal device, and whole pallets in
 * a club. Both go from a department or category to a place and then scan what is taken. The first
 * test checks the picked quantity and which requests use port 60402. The second checks which
 * pallets are listed after each scan, and which operation completes them.
 */
import { bin, expect, test } from './journey'

const label = 'LABEL-TYPE-CODE128'

test('on a personal device, an item is found by its department and picked by scanning it', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const oats = { upc: '01234567890', quantity: 12, pickQuantity: 5 }
  await simulator.store({ device: 'personal', bins: [bin(1, [oats])] })
  await app.start()
  await app.choose('Picking')
  await app.screen('pickingDepts').getByText('92 Dry Goods').click()
  const bins = app.screen('pickingBins')
  await bins.getByText('001/001/001').click()
  await expect(page.getByText('Please scan bin label to CAP')).toBeVisible()
  // The app asks for the bin's label first; the items to pick appear after that scan.
  await app.scan('B001001001', label)
  const picks = app.screen('pickingMainKorvo')
  await expect(picks).toContainText(/Rolled Oats.*5/s)
  await app.scan('012345678905')
  // Two of the five requested are picked, so the count falls to 3 and the bin stays listed on the
  // way back.
  await app.type(page.getByRole('dialog').getByRole('textbox'), '2')
  await page.getByRole('button', { name: 'Pick' }).click()
  await expect(picks).toContainText(/Amount Picked.*\$.6\.96.*Total Count \(ea\)\s*3/s)
  await app.pressBack()
  await expect(bins).toContainText('001/001/001')

  const requests = await simulator.requests()
  // Gives the first request of an operation. If there was none, reading its url or body throws, so
  // a request that was not sent fails the test too.
  const asked = (operation: string) => requests.find((request) => request.operation === operation)!
  for (const operation of ['deptPickSummary', 'getDeptBinPickSummary'])
    expect(asked(operation).url).toContain(':60402')
  for (const operation of ['getBinItemInformation', 'finalizePick'])
    expect(asked(operation).url).not.toContain(':60402')
  // The quantity was typed as text but must be sent as a number: toBe would reject '2'.
  expect(JSON.parse(asked('finalizePick').body).finalizePickRequest.qtyPicked).toBe(2)
})

test('a club’s pallets are picked as a whole, and of those with the same item one is listed at a time', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await simulator.store({ division: '18', user: { domain: 'club' } })
  await app.start()
  await app.choose('Picking')
  await app.screen('pickingDepts').locator('.list').getByText('All Categories').click()
  await app.screen('pickingBins').getByText('A75-2').click()
  const pallets = app.screen('pickingMainTallis')
  // The listed pallet is checked first. Until the list has loaded, the check for the absent one
  // would pass without proving anything.
  await expect(pallets).toContainText('870002')
  await expect(pallets).not.toContainText('870001')
  // Once 870002 is taken, 870001 with the same item moves up into the list.
  await app.scan('00870002', label)
  await expect(pallets).toContainText('870001')

  await page.getByRole('button', { name: 'More' }).first().click()
  await page.getByText('Create and Work Pick').click()
  await app.scan('870003', label)
  await expect(page.getByText('Pick Completed')).toBeVisible()
  await expect(pallets).not.toContainText('870003')
  await app.scan('870001', label)
  await expect(app.screen('pickingBins')).toContainText('A16-4')
  // Three pallets were scanned: 870003, picked through the menu, is the one workUserPick, and the
  // two from the list are the finalized picks.
  expect(await simulator.requests('workUserPick')).toHaveLength(1)
  expect(await simulator.requests('finalizePick_AL')).toHaveLength(2)
})
