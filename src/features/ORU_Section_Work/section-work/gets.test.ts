/*
 * Drives the get list of a department through its screens against a simulated back end, and checks
 * which items count as found and which are sent off as cleared. A test first arranges
 * `backEnd.store`, then opens the list, and then scans by `broadcast` or taps buttons. Results are
 * read from the text of the page, from the last message, or from the recorded `hunt` requests.
 * Found and cleared are separate states: a scan or pick marks a row, and a later step such as DONE
 * sends it. Because screens load in the background, the tests wait for loading to end before they
 * go on.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { forgetStore } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import type { EditInventoryController } from '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/edit-inventory.controller'
import {
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { shelfLabelOf, type Item } from '../../../../simulator/store/item'

beforeEach(() => enterStore())

/** Opens the get list of dry goods. Each item is missing for another reason. */
async function openGets(...gets: [item: Item, taskType: string][]) {
  // Numbering by place keeps two gets of the same item apart: listing oats twice gives audit ids 1
  // and 2.
  backEnd.store.gets = gets.map(([{ itemNbr }, taskType], place) => ({
    auditId: 1 + place,
    department: '92',
    itemNbr,
    taskType,
  }))
  await open('sectionWorkDepts')
  await open('sectionWorkCatg', { deptNbrs: '92', deptPicks: 4, huntsCount: gets.length })
  await reads('Select or Scan Section')
  await settled()
  await tap(`GET ${gets.length}`)
  await reads('Find listed items:')
  // Callers may broadcast a scan right after this returns, so the list has to be fully loaded
  // here.
  await settled()
}

/** Waits until nothing is loading, because scans are refused meanwhile. */
const settled = () => vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())

const dryGoods = () => backEnd.store.items.filter(({ acctDeptNbr }) => acctDeptNbr === '92')
const isFound = (item: Item) => rowOf(item).includes('Item Scanned')
/**
 * Looks for the UPC without leading zeros, as the card shows it, and returns the first match. An
 * item that isn't listed gives an empty string, so `isFound` is false for it too; tests that mean
 * "off the list" compare with '' instead.
 */
const rowOf = ({ upc }: Item) =>
  [...document.querySelectorAll('.card')].map(({ textContent }) => textContent!).find(holds(Number(upc))) ??
  ''
const holds = (upc: number) => (row: string) => row.includes(`UPC ${upc}`)
/**
 * Gives one inner list per `hunt` request, failed ones included, so its length also tells how
 * often clearing was tried. Two requests for one and two items look like [['1'], ['2', '3']]. The
 * numbers become strings to compare with `itemNbr`.
 */
const cleared = () =>
  backEnd
    .sent('hunt')
    .map(({ body }) =>
      JSON.parse(body).SectionWorkHunt.map(({ itemNumber }: { itemNumber: number }) => String(itemNumber)),
    )

test('only items that were found are cleared', async () => {
  const [oats, rice, oil] = dryGoods()
  await openGets([oats!, 'F'], [rice!, 'C'], [oil!, 'RD'])
  expect(textInSight()).toMatch(/On Feature.*Claims.*Backroom/)
  // The three extra zeros check that a scan matches by its number and not by its exact digits.
  broadcast('scanned', `000${Number(oats!.upc)}`)
  await reads('Item Scanned')
  await tap('DONE')
  await vi.waitFor(() => expect(told()).toBe('Updates saved'))
  expect(cleared()).toEqual([[oats!.itemNbr]])
  // Of three gets, the one found was cleared, so two remain.
  await reads('GET 2')
})

test('an item that is missing in two sections is found once for each', async () => {
  const [oats] = dryGoods()
  await openGets([oats!, 'F'], [oats!, 'F'])
  // One scan marks one of the two rows. Waiting for the count before scanning again keeps the
  // second scan from overtaking the first.
  for (const count of [1, 2]) {
    broadcast('scanned', oats!.upc)
    await vi.waitFor(() => expect(textInSight().match(/Item Scanned/g)).toHaveLength(count))
  }
})

test('the sections show when no gets are left', async () => {
  const [oats] = dryGoods()
  await openGets([oats!, 'F'])
  broadcast('scanned', oats!.upc)
  await tap('DONE')
  await reads('Select or Scan Section')
})

test.each([
  ['gets show', 'F', 'Find listed items:'],
  ['and gets it has no work', undefined, 'No open section work audits or gets for this department'],
])('if a department has no sections, its %s', async (_, taskType, shown) => {
  const [oats] = dryGoods()
  backEnd.store.sectionAudits = []
  // Without a task type the store has no gets either, which leaves the department with no work at
  // all.
  backEnd.store.gets = taskType ? [{ auditId: 1, department: '92', itemNbr: oats!.itemNbr, taskType }] : []
  await open('sectionWorkDepts')
  // This address also opens after the last section was closed.
  await open('sectionWorkCatg', { deptNbrs: '92' })
  await reads(shown)
})

test('the gets are counted again when the associate comes back from another screen', async () => {
  backEnd.store.gets = []
  await open('sectionWorkDepts')
  await open('sectionWorkCatg', { deptNbrs: '92', deptPicks: 4, huntsCount: 0 })
  await reads('Select or Scan Section')
  await open('main-sales-floor-tool')
  // The get appears while another screen is in front. The address still says `huntsCount: 0`, so
  // GET 1 can come only from a new count.
  backEnd.store.gets = [{ auditId: 1, department: '92', itemNbr: dryGoods()[0]!.itemNbr, taskType: 'F' }]
  screens.pressBack()
  await reads('GET 1')
})

test('an item that can’t be found is cleared alone, and the others stay found, even if that fails', async () => {
  const [oats, rice, oil] = dryGoods()
  await openGets([oats!, 'F'], [rice!, 'RD'], [oil!, 'RD'])
  broadcast('scanned', oil!.upc)
  await vi.waitFor(() => expect(isFound(oil!)).toBe(true))
  // The first attempt to clear fails, so the list must stay at three gets and the button must work
  // again afterwards.
  backEnd.spoilNext({ status: 500 }, 'hunt')
  await tap("CAN'T FIND?")
  await vi.waitFor(() => expect(told()).toBe('An error occurred while making the updates'))
  // Oil is already found but isn't sent along: this button clears its own item and leaves the rest
  // to DONE.
  expect(cleared()).toEqual([[oats!.itemNbr]])
  await settled()
  expect(textInSight()).toContain('GET 3')
  await tap("CAN'T FIND?")
  await reads('GET 2')
  expect(cleared()).toHaveLength(2)
  expect(isFound(oil!)).toBe(true)
})

test('an item of the same chain can replace the missing one', async () => {
  const [oats, rice] = dryGoods()
  const prime = backEnd.store.items.find(({ isInCrossReferenceChain }) => isInCrossReferenceChain)!
  // Items of a chain share their `primeItemNbr`. The get names the prime item, and the scan is of
  // another member.
  const other = backEnd.store.items.find(
    (item) => item !== prime && item.primeItemNbr === prime.primeItemNbr,
  )!
  await openGets([oats!, 'F'], [prime, 'F'])
  broadcast('scanned', other.upc)
  await vi.waitFor(() => expect(isFound(prime)).toBe(true))
  broadcast('scanned', rice!.upc)
  await vi.waitFor(() => expect(told()).toBe('Scanned item is not in Get list'))
  expect([oats!, rice!].filter(isFound)).toEqual([])
})

test('an item is found by its case, too, but not by the label of its empty shelf', async () => {
  const [oats, rice] = dryGoods()
  await openGets([oats!, 'F'], [rice!, 'F'])
  broadcast('scanned', shelfLabelOf(rice!))
  await vi.waitFor(() => expect(told()).toBe('Scanned item is not in Get list'))
  broadcast('scanned', oats!.caseUpc)
  await vi.waitFor(() => expect(isFound(oats!)).toBe(true))
  expect(isFound(rice!)).toBe(false)
})

test('an item without a bin is cleared automatically, and only once', async () => {
  const [, rice, oil] = dryGoods()
  // With the bins empty, both backroom gets have nowhere to be picked from. Oil loses its sales
  // floor places as well, to show that these make no difference.
  for (const bin of backEnd.store.bins) bin.items = []
  oil!.salesFloor = []
  // The automatic clearing fails, so both gets are still there when the list is opened again. The
  // count of one request at the end proves that it isn't repeated.
  backEnd.spoilNext({ status: 500 }, 'hunt')
  await openGets([rice!, 'BR'], [oil!, 'BR'])
  expect(cleared()).toEqual([[rice!.itemNbr, oil!.itemNbr]])
  await tap('GET 2')
  await settled()
  broadcast('scanned', rice!.upc)
  expect(told()).toBe('No backroom locations for this item')
  expect(cleared()).toHaveLength(1)
})

test('an item with many places shows the first three', async () => {
  const [oats] = dryGoods()
  // Together with its own place the item now has four. The row names A92-1, A12-2 and A12-3, and
  // leaves out section 4 behind "3+ Locations".
  for (const section of ['2', '3', '4']) oats!.salesFloor.push({ zone: 'A', aisle: '12', section })
  await openGets([oats!, 'ML'])
  expect(rowOf(oats!)).toMatch(/A92-1.*A12-2.*A12-3.*3\+ Locations/)
})

describe('an item in the backroom', () => {
  const BIN = '001/001/001'
  const picks = () => backEnd.sent('workUserPick')

  test('is found when it is picked', async () => {
    const [oats, rice] = dryGoods()
    await openGets([oats!, 'BR'], [rice!, 'ML'])
    // Opening a list of two gets asked for locations twice. The count is compared after the picks,
    // which may add just one request.
    const located = backEnd.sent('GetProductLocation').length
    backEnd.spoilNext({ status: 500 }, 'workUserPick')
    await tap(BIN)
    await reads(`Pick - ${BIN}`)
    const beep = vi.spyOn($audio, 'error')
    // While the pick dialog is open, a scan of the item being picked only beeps, but a scan of
    // another listed item still marks it.
    broadcast('scanned', oats!.upc)
    expect(beep).toHaveBeenCalled()
    broadcast('scanned', rice!.upc)
    await vi.waitFor(() => expect(isFound(rice!)).toBe(true))
    await answer('PICK')
    await reads('An error occurred while trying to work the pick.')
    await answer('OK')
    expect(isFound(oats!)).toBe(false)

    // Scanning an item that lies in a bin opens the same dialog as tapping the bin.
    broadcast('scanned', oats!.upc)
    await reads(`Pick - ${BIN}`)
    // The bin has less than a case of it.
    expect(document.querySelector<HTMLInputElement>('.dialog input')!.value).toBe('4')
    await answer('PICK')
    await reads('Pick Successful')
    // Index 0 is the pick that failed, so the successful one is at index 1.
    expect(picks()[1]!.body).toContain(backEnd.store.bins[0]!.sgln)
    await vi.waitFor(() => expect(rowOf(oats!)).toMatch(/On Your Cart[^]*Item Scanned/))
    await settled()
    expect([located, backEnd.sent('GetProductLocation').length]).toEqual([2, 3])
    // Opening the list again drops rice, which was merely scanned, but keeps oats, which was
    // really taken out of its bin. Neither has been cleared yet.
    await tap('GET 2')
    await settled()
    expect([oats!, rice!].map(isFound)).toEqual([true, false])
    expect(cleared()).toEqual([])

    // The associate looks up another item in between.
    await open('main-sales-floor-tool')
    screens.pressBack()
    await tap('GET 2')
    await vi.waitFor(() => expect(isFound(oats!)).toBe(true))
  })

  test('keeps its bin if the bins can’t be loaded again', async () => {
    const [oats, rice] = dryGoods()
    await openGets([oats!, 'BR'], [rice!, 'F'])
    // The list is already open, so the failure hits the loading of locations that follows DONE.
    backEnd.spoilNext({ status: 500 }, 'GetProductLocation')
    broadcast('scanned', rice!.upc)
    await tap('DONE')
    await reads('GET 1')
    await settled()
    expect(rowOf(oats!)).toContain(BIN)
  })

  test('is off the next associate’s list if it was picked; items that were only found are still on it', async () => {
    const [oats, rice] = dryGoods()
    // Kept from before the handover, because the clearing must go out under the associate who
    // picked, not the one who took over.
    const { userid } = backEnd.user
    await openGets([oats!, 'BR'], [rice!, 'ML'])
    broadcast('scanned', rice!.upc)
    await handOverDuring('workUserPick', async () => {
      await tap(BIN)
      await answer('PICK')
    })
    expect(cleared()).toEqual([[oats!.itemNbr]])
    expect(backEnd.sent('hunt')[0]!.headers['kvt-svc-userid']).toBe(userid)
    await screens.go('landingPage', {}, { unasked: true })
    await open('sectionWorkCatg', { deptNbrs: '92', deptPicks: 4, huntsCount: 1 })
    await settled()
    await tap('GET 1')
    await vi.waitFor(() => expect(rowOf(rice!)).not.toBe(''))
    expect([rowOf(oats!), isFound(rice!)]).toEqual(['', false])
  })

  test('is off the list even after other items were cleared, here or by a colleague', async () => {
    const [oats] = dryGoods()
    // The bin holds 4 pieces, less than a normal case, so a normal pick would empty it. With a
    // case of one, the same bin serves three picks.
    oats!.casePackQty = 1
    await openGets([oats!, 'BR'], [oats!, 'BR'], [oats!, 'BR'])
    const pickOne = async (count: number) => {
      await tap(BIN)
      await answer('PICK')
      await vi.waitFor(() => expect(textInSight().match(/Item Scanned/g)).toHaveLength(count))
      await settled()
    }
    await pickOne(1)
    await tap('DONE')
    await reads('GET 2')
    await settled()
    // The count is 1 again, because DONE took the first picked row off the list.
    await pickOne(1)
    broadcast('scanned', oats!.upc)
    await answer('PICK')
    await vi.waitFor(() => expect(textInSight().match(/Item Scanned/g)).toHaveLength(2))
    // Stands for a colleague's clearing. Of three gets, DONE cleared one and this removes another,
    // so the change of user has to clear the last.
    backEnd.store.gets.shift()
    await user.updateUser({ userId: 'next' })
    expect(backEnd.store.gets).toEqual([])
    expect(cleared()).toHaveLength(3)
  })

  test('is found by the next scan if its pick emptied the bin without an answer', async () => {
    const [oats, rice] = dryGoods()
    await openGets([oats!, 'BR'], [rice!, 'F'])
    backEnd.spoilNext('unanswered', 'workUserPick')
    await tap(BIN)
    await answer('PICK')
    await vi.waitFor(() => expect(picks()).toHaveLength(1))
    // Ends the wait for the pick that never gets its answer; otherwise the screen would go on
    // loading and refuse scans.
    cancelPendingServiceCalls(true)
    await settled()
    // Meanwhile, the list is loaded again.
    broadcast('scanned', rice!.upc)
    await tap('DONE')
    await reads('GET 1')
    await settled()
    broadcast('scanned', oats!.upc)
    await vi.waitFor(() => expect(rowOf(oats!)).toMatch(/On Your Cart[^]*Item Scanned/))
    // A single pick request shows that the scan accepted the earlier pick instead of sending a
    // second one.
    expect([picks().length, cleared()]).toEqual([1, [[rice!.itemNbr]]])
  })

  test.each(['mlopez7', 'next'])('stays picked when the app restarts, by %s', async (userid) => {
    const [oats, rice] = dryGoods()
    await openGets([oats!, 'BR'], [rice!, 'F'])
    await tap(BIN)
    await answer('PICK')
    await vi.waitFor(() => expect(isFound(oats!)).toBe(true))
    await settled()
    await screens.go('landingPage', {}, { unasked: true })
    forgetStore()
    // Set directly on the user object, so no `updateUser` call clears the picks before the list
    // opens.
    Object.assign(user.getUser(), { userid })
    await open('sectionWorkCatg', { deptNbrs: '92' })
    await tap(/^GET/)
    await vi.waitFor(() => expect(rowOf(rice!)).not.toBe(''))
    // For the next associate the picked item is cleared and gone; the same associate still sees it
    // as found.
    if (userid === 'next') expect([rowOf(oats!), cleared()]).toEqual(['', [[oats!.itemNbr]]])
    else expect([isFound(oats!), isFound(rice!)]).toEqual([true, false])
  })

  test('can be picked from a precounted bin after the associate gives up the precount', async () => {
    backEnd.store.audits = [{ id: '1', status: 'INITIAL' }]
    backEnd.store.precounts = [backEnd.store.bins[0]!.sgln]
    const [oats] = dryGoods()
    await openGets([oats!, 'BR'])
    // Collects the requests that give up a precount: none after CANCEL, two after CONTINUE.
    const sent = () => backEnd.requests.filter(({ url }) => /taskdelete|deleteCompleted/i.test(url))
    await tap(BIN)
    expect(await answer('CANCEL')).toBe('Precounted Bin')
    expect(sent()).toEqual([])
    await tap(BIN)
    await answer('CONTINUE')
    await reads(`Pick - ${BIN}`)
    expect(sent()).toHaveLength(2)
    await answer('CANCEL')

    // On the day of the inventory, the count stays, and bins are worked as usual.
    backEnd.store.precounts = [backEnd.store.bins[0]!.sgln]
    backEnd.store.audits = [{ id: '1', status: 'INPROGRESS' }]
    await tap(BIN)
    await reads(`Pick - ${BIN}`)
    expect([sent().length, backEnd.store.precounts.length]).toEqual([2, 1])
  })
})

test('an item is found when its on-hand quantity is corrected, and other items stay found', async () => {
  const [oats] = dryGoods()
  const out = dryGoods().find(({ backroomQty }) => !backroomQty)!
  await openGets([oats!, 'F'], [out, 'O'])
  broadcast('scanned', oats!.upc)
  await tap('EDIT ON HAND')
  await opened('edit-inventory', { upc: String(Number(out.upc)) })
  await settled()
  // Leaving without an update must not mark the item, while the earlier scan of oats has to
  // survive the visit.
  await tap('Back')
  await opened('sectionWorkCatg')
  await settled()
  expect([isFound(oats!), isFound(out)]).toEqual([true, false])

  await tap('EDIT ON HAND')
  await opened('edit-inventory')
  const screen = front<typeof EditInventoryController>('edit-inventory')
  // The quantity is changed only once the count and its locations have loaded.
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.salesFloorQty = 3
  await tap('Update')
  await opened('sectionWorkCatg')
  await vi.waitFor(() => expect([oats!, out].map(isFound)).toEqual([true, true]))
})
