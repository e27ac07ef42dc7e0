/*
 * Walks through the counting of backroom bins in a browser, against a simulated store. A scan of
 * the bin's label opens the bin, item scans fill it, and Finalize Bin sends the result. The first
 * journey stops halfway to deal with a pick, the second enters from a department's list and
 * returns there to see what the finished bins changed.
 */
import { expect, test, type App } from './journey'

const BIN = 'LABEL-TYPE-CODE128'

/** Scans a bin's label, then an item in that bin. */
async function startCapping(app: App, label: string, upc: string) {
  const bin = app.screen('backroomToolMain')
  await app.scan(label, BIN)
  await expect(bin).toContainText('Begin Scanning Items to CAP Bin')
  await expect(bin.getByRole('button', { name: 'Finalize Bin' })).toBeVisible()
  await app.scan(upc)
  return bin
}

/**
 * Expects a count of 1, because startCapping scans the item once. A label such as B001001002
 * appears on the screen as 001/001/002.
 */
async function cap(app: App, label: string, upc: string) {
  const bin = await startCapping(app, label, upc)
  await expect(bin).toContainText(/Item\D*001\/001\/00\d\s*1/)
  await bin.getByRole('button', { name: 'Finalize Bin' }).click()
}

test('on a personal device, a bin is counted, and a pick for the sales floor is made on the way', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const noodles = { upc: '07092010378', onHandQty: 90, backroomQty: 72, shelfCapacityQty: 24 }
  await simulator.store({ device: 'personal', items: [noodles] })
  await app.start()
  // The start-up requests are forgotten, so the check on ports at the end concerns what the bin
  // count itself sends.
  await simulator.forget()
  await page.getByText('Backroom Tool').click()
  await expect(app.screen('backroomToolStart')).toContainText('Scan Bin to CAP')
  const bin = await startCapping(app, 'B001001001', '070920103785')
  const pick = page.getByRole('dialog')
  await expect(pick).toContainText(/Pick.*Mac & Cheese/s)
  // The sales floor holds 90 - 72 = 18 of a capacity of 24, so 6 are missing there. The pick takes
  // them out of the bin, which leaves 72 - 6 = 66 to count.
  await expect(pick.getByRole('textbox')).toHaveValue('6')
  await pick.getByRole('button', { name: 'Pick' }).click()
  await expect(page.getByText('Partial pick successful')).toBeVisible()
  await expect(bin.getByRole('textbox')).toHaveValue('66')
  await bin.getByRole('button', { name: 'Finalize Bin' }).click()
  await expect(app.screen('backroomToolStart')).toBeVisible()
  const [finalized] = await simulator.requests('finalizeAudit')
  expect(JSON.parse(finalized!.body).finalizeAudit.itemsInBin).toMatchObject([{ auditQty: 66 }])
  expect((await simulator.requests()).filter(({ url }) => url.includes(':60402'))).toEqual([])
})

test('counted bins leave the department’s list, and a count can be saved after its bins are worked', async ({
  app,
  simulator,
}) => {
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('92 Dry Goods').click()
  const list = app.screen('activities')
  await list.getByRole('tab', { name: 'Backroom' }).click()
  await expect(list).toContainText('001/001/002')
  await cap(app, 'B001001002', '070920107899')
  await expect(list).toContainText('001/001/001')
  await expect(list).not.toContainText('001/001/002')

  await list.getByRole('tab', { name: 'Sales Floor' }).click()
  await list.getByText('Rolled Oats').click()
  const item = app.screen('edit-inventory')
  await app.type(item.getByRole('textbox'), '31')
  await item.getByText('Work Bins').click()
  await expect(app.screen('binListSearch')).toContainText('001/001/001')
  await cap(app, 'B001001001', '012345678905')
  // Working the bin in between must not lose the typed 31, which has not been sent yet.
  await expect(item.getByRole('textbox')).toHaveValue('31')
  await item.getByRole('button', { name: 'Update' }).click()
  await expect(list).toBeVisible()
  const [count] = await simulator.requests('workCountException')
  expect(count!.body).toContain('<ns:salesFloorQty>31<')
})
