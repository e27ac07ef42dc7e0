/*
 * Three journeys through work in the backroom: picking from a bin on a personal device, capping
 * bins before section work, and stocking a case from a fresh truck. Each describes its bins or
 * items to the simulator first, and the quantities and lists expected later follow from them. The
 * simulator's requests then show that the work reached the server as often as it should.
 */
import { bin, expect, test } from './journey'

const BIN = 'LABEL-TYPE-CODE128'

/**
 * The stored numbers have eleven digits. The scanned barcodes add the check digit, so 01234567890
 * is scanned as 012345678905.
 */
const oats = { upc: '01234567890', quantity: 12, pickQuantity: 6 }
const noodles = { upc: '07092010378', quantity: 24, pickQuantity: 6 }

test('on a personal device, a bin is found by its department, and its picks are worked', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await simulator.store({ device: 'personal', bins: [bin(1, [oats, noodles], [9]), bin(2, [oats], [4])] })
  await app.start()
  await app.choose('Backroom Tool', 'CAP/Picks')
  await app.screen('backroomToolDepts').getByText('92 Dry Goods').click()
  const bins = app.screen('backroomToolBins')
  await expect(bins).toContainText('CAP - Daily CAP')
  await simulator.forget()

  const content = app.screen('backroomToolMain')
  await app.scan('B001001001', BIN)
  await content.getByText('GET PICKS (2)').click()
  const picks = app.screen('backroom-tool-picks')
  await expect(picks).toContainText(/Items.*001\/001\/001\s*2/)
  // By the time the picks are shown, the audit of the opened bin has been cancelled exactly once.
  expect(await simulator.requests('cancelAudit')).toHaveLength(1)
  await app.scan('012345678905')
  await page.getByRole('button', { name: 'PICK' }).click()
  await expect(picks).toContainText(/Item.*001\/001\/001\s*1/)
  // Leaves the picks and opens them again, to show that the finished pick stays finished: one of
  // two is left.
  await app.pressBack()
  await content.getByText('GET PICKS (1)').click()
  await expect(picks).toContainText(/Item.*001\/001\/001\s*1/)
  await app.scan('070920103785')
  await page.getByRole('button', { name: 'PICK' }).click()
  // Bin 1 has no picks left after its second item, so the app goes back to the list, which still
  // holds bin 2.
  await expect(bins).toContainText('001/001/002')
  expect(await simulator.requests('finalizePick')).toHaveLength(2)
  // Looks through the requests of all operations, because none may go to this port.
  expect((await simulator.requests()).filter(({ url }) => url.includes(':60402'))).toEqual([])
})

test('section work waits until its bins are capped', async ({ app, simulator }) => {
  // The bins made with 4 and 7 are listed for capping, the one made with 9 is not.
  await simulator.store({ bins: [bin(1, [oats], [4]), bin(2, [noodles], [7]), bin(3, [oats], [9])] })
  await app.startSalesFloorTool()
  await app.page.getByText('Section Work').click()
  await app.page.getByText('92 dry goods').click()
  const bins = app.screen('backroomToolSwBins')
  await expect(bins).toContainText(/CAP the following bins.*001\/001\/001.*001\/001\/002/s)
  await expect(bins).not.toContainText('001/001/003')
  for (const [label, upc] of [
    ['B001001001', '012345678905'],
    ['B001001002', '070920103785'],
  ]) {
    // Bin 2 is on the list in both rounds, as it is capped last. Waiting for it makes sure that
    // the list is back before the next label is scanned.
    await expect(bins).toContainText('001/001/002')
    await app.scan(label!, BIN)
    const finalize = app.screen('backroomToolMain').getByRole('button', { name: 'Finalize Bin' })
    await expect(finalize).toBeVisible()
    await app.scan(upc!)
    await app.page.getByRole('button', { name: 'CANCEL' }).click()
    await finalize.click()
  }
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
})

test('a fresh truck is worked, and the first case waits until a printer is linked', async ({
  app,
  simulator,
}) => {
  const { page } = app
  // The shelf holds 32 and has 27, which leaves room for 5. Of the case of 12, 5 are stocked and 7
  // remain, and these numbers are expected below.
  const milk = { upc: '07001010241', casePackQty: 12, onHandQty: 27, backroomQty: 0, shelfCapacityQty: 32 }
  await simulator.store({ bins: [], items: [milk] })
  await app.start()
  await page.getByText('Backroom Tool').click()
  await expect(app.screen('backroomToolStart')).toContainText('Scan Case for Fresh Truck')
  await app.scan('070010102415')
  await expect(app.screen('printer-setup')).toContainText('INVENTORY')
  await app.scan('00A0F8123456', BIN)
  await page.getByRole('button', { name: 'Done' }).click()
  // The case isn't scanned again: the first scan is taken up once the printer is linked.
  await expect(page.getByRole('dialog')).toContainText(/Stock.*Whole Milk.*Qty \(ea\) *5/s)
  await page.getByRole('button', { name: 'OK' }).click()
  const truck = app.screen('backroomFreshMain')
  await expect(truck).toContainText(/Whole Milk.*Total Count \(ea\) *7/s)
  // Polls, because the label may be requested only after the screen has changed.
  await expect.poll(() => simulator.requests('printLabel')).toHaveLength(1)
  const [stocked] = await simulator.requests('stockNewFreight')
  expect(stocked!.body).toContain('stockQty>5<')
  await truck.getByRole('button', { name: 'Finish Scanning' }).click()
  await expect(app.screen('backroomToolStart')).toBeVisible()
})
