/*
 * Tests the audit from the first scan to the recorded results, against a simulated store whose
 * stock is set so that the outcome of each scan is known. Scans arrive as events, and the checks
 * look at the controller, the visible text and the bodies of the requests. Several tests spoil or
 * hold a reply to reach the paths for failures, lost replies and waiting.
 */
import { expect, test, vi } from 'vitest'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { answer, backEnd, enterStore, front, open, opened, reads, tap, told } from '@/tests/test-kit'
import type { OverstockAuditMainController } from './overstock-audit-main.controller'

const OATS = '01234567890'
const MILK = '07001010241'
const HONEY = '07092012022'

/** Enters a store whose sales floor needs oats and milk, but no honey. */
async function enter(changes = {}) {
  await enterStore(changes)
  // All stock is in the backroom and only the shelf capacity differs: 100 for the needed items and
  // 0 for the others. That sends oats and milk to scannedItems and everything else to totalItems.
  for (const item of backEnd.store.items) {
    const isNeeded = [OATS, MILK].includes(item.upc)
    Object.assign(item, { onHandQty: 100, backroomQty: 100, shelfCapacityQty: isNeeded ? 100 : 0 })
  }
  // Starts without earlier results, so that a test can count what its own audits add.
  backEnd.store.overstockResults = []
  return open<typeof OverstockAuditMainController>('overstockAuditMain')
}

/**
 * Broadcasts one scan and waits until it is counted. Scans must not overlap, because an item is
 * recognised as known only after its lookup has finished.
 */
async function scan(upc: string) {
  const vm = front<typeof OverstockAuditMainController>('overstockAuditMain')
  const before = vm.totalNumScans
  broadcast('scanned', upc)
  await vi.waitFor(() => expect(vm.totalNumScans).toBe(before + 1))
}

/**
 * Reads the values of an element from a request body in document order. The name is put into a
 * regular expression, so a pattern such as results(?:From|To)Ts also works.
 */
const elementsOf = (body: string, name: string) =>
  [...body.matchAll(new RegExp(`${name}>([^<]+)<`, 'g'))].map(([, value]) => value)

test('items that the sales floor needs are judged, and others are only counted', async () => {
  const vm = await enter()
  for (const upc of [OATS, OATS, HONEY, HONEY]) await scan(upc)
  // Four scans of two items need two lookups, since the second scan of each finds the item in one
  // of the lists. This holds for honey too, which is only counted.
  expect(backEnd.sent('getOruItemInfoForUpc')).toHaveLength(2)
  broadcast('keySearch', MILK)
  await reads('5 items scanned')
  // Two scans of oats at 12 pieces a case give 24. Milk is scanned once, so its quantity is a
  // single case.
  expect(vm.scannedItems.map(({ upc, numScans, qty }) => [upc, numScans, qty])).toEqual([
    [Number(OATS), 2, 24],
    [Number(MILK), 1, vm.scannedItems[1]!.casePackQty],
  ])
  await reads(/UPC 1234567890Dept 92 Dry GoodsAisle A92-1 · Mod 0092-0001-0001/)

  // The second call with the same code removes the verdict, so oats go into the audit unjudged.
  // That is why Finalize asks first.
  vm.changeSelected(vm.scannedItems[0]!, 6)
  vm.changeSelected(vm.scannedItems[0]!, 6)
  vm.changeSelected(vm.scannedItems[1]!, 5)
  await tap('Finalize')
  await answer('Cancel')
  expect(backEnd.sent('finalizeOverstockAudit')).toEqual([])
  // A plain failure leaves the list as it was, and the audit can be sent again.
  backEnd.spoilNext({ status: 500 }, 'finalizeOverstockAudit')
  await tap('Finalize')
  await answer('OK')
  await vi.waitFor(() => expect(told()).toBe('An error occured while trying to finalize overstock audit'))
  backEnd.spoilNext({ status: 0 }, 'finalizeOverstockAudit')
  // No question comes up now, because the first attempt already gave oats the default verdict.
  await tap('Finalize')
  await reads('Overstock Audit: 2 Rolled Oats Wholegrain, …: this may have been recorded')
  // The last attempt had no reply, so the associate must decide whether it was recorded before it
  // is sent once more.
  await tap('Finalize')
  expect(await answer('Record it again')).toMatch('Overstock Audit')
  await vi.waitFor(() => expect(told()).toBe('Overstock Audit Finalized'))
  // The third request, after the failed one and the one without a reply.
  const { body } = backEnd.sent('finalizeOverstockAudit')[2]!
  // Needed items come first, then the counted ones: oats with the default 4, milk with the chosen
  // 5 and honey with 3. Honey is also the one that isn't flagged.
  expect(elementsOf(body, 'itemStockStatusCode')).toEqual(['4', '5', '3'])
  expect(elementsOf(body, 'itemGotFlagged')).toEqual(['true', 'true', 'false'])
  expect(elementsOf(body, 'itemScannedCount')).toEqual(['2', '1', '2'])
  expect([vm.scannedItems, vm.totalNumScans]).toEqual([[], 0])
})

test('an audit without a reply is sent again only after a question, and doesn’t block the next one', async () => {
  const vm = await enter()
  const finalize = async () => {
    await tap('Finalize')
    await answer('OK')
  }
  await scan(OATS)
  // The store records this audit although its reply is lost, as the number of results at the end
  // shows.
  backEnd.spoilNext('unheard', 'finalizeOverstockAudit')
  await finalize()
  await reads('You will be asked before it is sent again')
  for (const upc of [OATS, MILK]) await scan(upc)
  await finalize()
  await answer('It is recorded')
  // Oats had two scans, of which one is recorded already. Taking it off leaves one scan and 24 -
  // 12 = 12 pieces, while milk was scanned later and stays as it is.
  await vi.waitFor(() =>
    expect(vm.scannedItems.map(({ upc, numScans, qty }) => [upc, numScans, qty])).toEqual([
      [Number(OATS), 1, 12],
      [Number(MILK), 1, vm.scannedItems[1]!.casePackQty],
    ]),
  )

  backEnd.spoilNext('unheard', 'finalizeOverstockAudit')
  await tap('Finalize')
  await reads('this may have been recorded')
  // Cancel gives up the unanswered audit and clears the lists, so the next one is sent without
  // asking whether the last was recorded.
  await tap('Cancel')
  await scan(MILK)
  await finalize()
  await vi.waitFor(() => expect(vm.totalNumScans).toBe(0))
  // One result for oats from the first audit, two for oats and milk from the second and one for
  // milk from the third.
  expect(backEnd.store.overstockResults).toHaveLength(4)
})

test('an item that can’t be looked up is not listed, and an empty list is not sent', async () => {
  const vm = await enter()
  // The first fault stops the lookup, the second the question whether the floor needs the item.
  // Neither may leave oats in a list, or the next scan would count as a repeat.
  for (const [operation, fault, message] of [
    ['getOruItemInfoForUpc', { status: 500 }, 'An error occurred while looking up the item'],
    ['oruMightPick', { status: 500 }, 'An error occurred while getting the item information'],
  ] as const) {
    backEnd.spoilNext(fault, operation)
    broadcast('scanned', OATS)
    await vi.waitFor(() => expect(told()).toBe(message))
  }
  // Honey is counted but not needed, so scannedItems is empty and Finalize refuses, while the
  // total stays at 1.
  await scan(HONEY)
  await tap('Finalize')
  expect([told(), vm.totalNumScans]).toEqual(['There are no items in the scan list', 1])
})

test('if the size of a case is unknown, each scan counts one piece', async () => {
  const vm = await enter()
  Object.assign(
    backEnd.store.items.find(({ upc }) => upc === OATS)!,
    { casePackQty: undefined },
  )
  for (const upc of [OATS, OATS]) await scan(upc)
  expect(vm.scannedItems[0]!.qty).toBe(2)
  // The question is asked at the first scan only, with one piece. The second scan just raises the
  // quantity to 2.
  expect(backEnd.sent('oruMightPick')[0]!.body).toMatch(/qty>1</i)
})

test('leaving in any way asks before the audit is dropped', async () => {
  const vm = await enter()
  for (const upc of [OATS, HONEY]) await scan(upc)
  // The title tells which case was met: the warning about unsaved changes if the audit is in
  // front, the name of the tool if another screen covers it.
  for (const [title, away] of [
    ['Unsaved Changes', () => screens.pressBack()],
    ['Unsaved Changes', () => $stateLoader.go('settings', undefined, { startsTask: true })],
    // Leaving also asks if another screen covers the audit.
    ['Overstock Audit', () => $stateLoader.go('landingPage')],
  ] as const) {
    if (title === 'Overstock Audit') await $stateLoader.go('item-lookup', { upc: OATS })
    // Not awaited yet, because leaving waits for the answer that is given next.
    const leaving = away()
    expect(await answer('No')).toBe(title)
    await leaving
    await vi.waitFor(() => expect(layers).toEqual([]))
  }
  // A link from another app returns to the open audit.
  await $stateLoader.go('settings')
  await $stateLoader.go('overstockAuditMain', undefined, { startsTask: true })
  // The same controller and both scans are still there, so no new audit was opened over the old
  // one.
  expect(front('overstockAuditMain')).toBe(vm)
  expect(vm.totalNumScans).toBe(2)
  screens.pressBack()
  await answer('Yes')
  await opened('landingPage')
})

test('the back key is blocked while an item is being looked up', async () => {
  await enter()
  // Holds the reply back until arrive() is called, so the state during the lookup can be checked.
  const arrive = backEnd.hold('getOruItemInfoForUpc')
  broadcast('scanned', OATS)
  await vi.waitFor(() => expect(backEnd.sent('getOruItemInfoForUpc')).toHaveLength(1))
  expect(hardwareKey.isTaken()).toBe(true)
  arrive()
  await reads('1 items scanned')
})

test.each(['store', 'personal'])(
  'on a %s device, results show by day, department and category',
  async (device) => {
    // Only the date is faked, so timers still run. At 11:59 the day that began at noon on January
    // 1 is still the current one; a minute later a new one would begin.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 2, 11, 59) })
    await enter({ device })
    await scan(OATS)
    const result = (upc: string, code: number, time: string) => ({ upc, code, scans: 1, quantity: 1, time })
    // The first two results fall between noon on January 1 and noon on January 2, and both belong
    // to department 92. Milk, an hour after noon on December 31, belongs to the day before.
    backEnd.store.overstockResults = [
      result(OATS, 4, '2027-01-01T13:00:00Z'),
      result(HONEY, 3, '2027-01-02T11:00:00Z'),
      result(MILK, 6, '2026-12-31T13:00:00Z'),
    ]
    await tap('More')
    await tap('View Audit Report')
    await opened('overstockAuditResults')
    await reads(/All Departments ?1 of 2 items scanned.*92 Dry Goods ?1 of 2/)
    await tap('01/01 - 01/02')
    await tap('12/31 - 01/01')
    await reads(/All Departments ?1 of 1 items scanned.*1 Dairy ?1 of 1/)
    const asked = backEnd.sent('getModlrDeptOvrstkAudtResltSumry').at(-1)!.body
    // A day ends one second before the next noon, so its period doesn't overlap with the next one.
    expect(elementsOf(asked, 'results(?:From|To)Ts')).toEqual([
      '2026-12-31T12:00:00Z',
      '2027-01-01T11:59:59Z',
    ])
    expect(elementsOf(asked, 'auditCodes')).toEqual(['3', '4', '5', '6'])

    // The heading row is tapped with no department chosen, so the categories of all departments
    // are asked for.
    await tap(/^All Departments\s*1/)
    await opened('overstockAuditCatResults')
    await tap(/^\d (Shelves|Coolers|Displays)/)
    await opened('overstockAuditItemView')
    await reads(/Whole Milk.*Dept 1 Dairy.*N\/A.*O/)
    const { body } = backEnd.sent('getDtlOvrstckAudtReslt')[0]!
    // Tapping a category narrows the request to its own department and that single category.
    expect(elementsOf(body, 'deptNbr')).toEqual(['1'])
    expect(elementsOf(body, 'catgNbr')).toHaveLength(1)
    // Requests for results must use this port on both kinds of device.
    for (const request of backEnd.requests.filter(({ url }) => /Ovrst/i.test(url)))
      expect(request.url).toContain(':60402')
    // Three steps back lead through the categories and departments to the audit, whose scan must
    // have survived the visit to the results.
    await screens.back(3)
    await reads('1 items scanned')
    vi.useRealTimers()
  },
)
