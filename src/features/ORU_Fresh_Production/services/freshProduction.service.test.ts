/*
 * Runs the service against a simulated back end inside the test process. The first two tests read
 * a plan, record a quantity and read the plan again, to see that the quantity was added and not
 * put in place of the old one. They also check the addresses called, in the order in which
 * `requests` lists them. The last test spoils a reply to see the call fail.
 */
import { expect, test } from 'vitest'
import { settings } from '@/core/settings'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { FreshProductionWebService } from './freshProduction.service'

const {
  getFreshProductionItems,
  getBakeryBreakoutPlanService,
  updateBreakoutPlanService,
  finalizeProductionOrder,
} = FreshProductionWebService

const selectedScalePrinter = settings.scalePrinters[0]!.macAddress

test('an order is added to what was produced in its shift', async () => {
  const { user, requests } = simulatedBackEnd({ site: '100' })
  const bakery = () => getFreshProductionItems({ user, date: '12-19-2025', reportType: '98' })
  const [item] = (await bakery())[0]!.sellUpcList
  // The second shift is chosen so that the result shows where the order went: only index 1 rises,
  // from 0 to 5.
  const currentShift = item!.shiftList[1]!
  const order = { user, date: '2025-12-19', selectedScalePrinter }
  expect(
    await finalizeProductionOrder({ ...order, selectedItem: { ...item!, currentShift, qty: 5 } }),
  ).toMatchObject({ requestPluNbr: 321, labelsPrintedFlg: 1, orderQty: 5 })
  const { shiftList } = (await bakery())[0]!.sellUpcList[0]!
  expect(shiftList.map((shift) => shift.todayActualProductionQty)).toEqual([0, 5, 0, 0])
  // Index 0 is the first reading of the plan and index 1 the order; the second reading comes after
  // both.
  expect(requests[0]!.url).toMatch(/\/productiontracking\/forecastplan\/daily\/100\/US\/12-19-2025\/98$/)
  expect(requests[1]!.url).toMatch(/\/productiontracking\/order\/$/)
})

test('a breakout quantity is added to what was produced of its product', async () => {
  const { user, requests } = simulatedBackEnd({ site: '100' })
  const plan = () => getBakeryBreakoutPlanService({ user, date: '12-19-2025' })
  const product = (await plan())[1]!
  const update = (qty: number) =>
    updateBreakoutPlanService({ user, date: '2025-12-19', selectedItem: { ...product, qty } })
  // A fraction shows that the quantity isn't rounded on its way through the address, which must
  // end in 0.5.
  await update(0.5)
  expect((await plan())[1]!.todayBreakoutActualQty).toBe(product.todayBreakoutActualQty + 0.5)
  expect(requests[0]!.url).toMatch(/\/productiontracking\/breakoutplan\/daily\/US\/100\/12-19-2025$/)
  expect(requests[1]).toMatchObject({
    method: 'PUT',
    url: expect.stringMatching(/\/productiontracking\/update\/breakout\/US\/100\/2025-12-19\/555\/6\/0\.5$/),
    body: '',
  })
})

test('an empty reply counts as a failure', async () => {
  const { user, spoilNext } = simulatedBackEnd()
  // This must come just before the call under test, since it affects the next reply. The caller
  // must not take silence for a recorded quantity.
  spoilNext({ body: '' })
  const selectedItem = { breakoutProductId: 555, qty: 3 }
  await expect(updateBreakoutPlanService({ user, date: '2025-12-19', selectedItem })).rejects.toMatchObject({
    errorCode: -1,
  })
})
