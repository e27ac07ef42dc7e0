/*
 * Drives the item scanning screen of a count, audit or recount from end to end against a simulated
 * store. A test usually calls `start`, which takes the task's lock and opens the screen above the
 * list of locations; then it feeds barcodes through `scan` and waits with `hasCounted` until the
 * rows agree. What reached the back end is read afterwards from its recorded requests, by
 * `submitted` and `locks`. `beforeEach` enters a store whose audit has the id that `start` puts
 * into the app cache, so a test that needs another store or audit status has to change it before
 * `start`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { hardwareKey } from '@/core/device/hardware-key'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { rememberInventory } from '@/shared/annual-inventory'
import { nofServices } from '@/shared/items/not-on-file'
import {
  answer,
  backEnd,
  enterStore,
  front,
  open,
  opened,
  reads,
  handOverDuring,
  tap,
  told,
  type,
} from '@/tests/test-kit'
import { newItem } from '../../../../../simulator/store/item'
import { newPrecount } from '../../../../../simulator/store/inventory'
import { countTask, type CountTaskLocation } from '../../common/count-task'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import type { AnnualAuditScanItemController } from './annual-audit-scan-item.controller'

const oats = '01234567890'
const [can, twelve, twentyFour] = ['07016020240', '07016020241', '07016020242']

/**
 * The scans are handed over in one go, without waiting for a lookup between them, so several can
 * be pending at the same time.
 */
const scan = (...upcs: string[]) => upcs.forEach((upc) => scanner.scanReceived(upc, ''))
const counting = () => front<typeof AnnualAuditScanItemController>('annualAuditScanItem')
const rows = () => counting().rows.shown
/**
 * Compares the order of the rows too: the item that was scanned last stands first. An untouched
 * row of a recount has the count '' rather than 0.
 */
const hasCounted = (...counts: unknown[]) =>
  vi.waitFor(() => expect(rows().map(({ item, count }) => [item.desc, count])).toEqual(counts))
/**
 * Lists the lock requests in the order they were sent: 'true' takes or extends the lock, 'false'
 * gives it back. Failed requests are listed as well.
 */
const locks = () =>
  backEnd.requests
    .filter(({ url }) => url.includes('/task/lock'))
    .map(({ url }) => /lockStatus=(\w+)/.exec(url)![1])
/**
 * Reads only the first location of the first department of each submission. Refused and unanswered
 * submissions are included, so a retry is found at index 1.
 */
const submitted = () =>
  backEnd.sent('audits').map(({ body }) => JSON.parse(body).auditTaskSubmission.deptLocation[0].locations[0])

/**
 * Searches the whole document by a part of the row's text, so the name must single out one row. It
 * throws if no row matches.
 */
const field = (name: string) =>
  [...document.querySelectorAll('.counted')]
    .find(({ textContent }) => textContent!.includes(name))!
    .querySelector('input')!

async function retype(name: string, count: string) {
  await type(field(name), count)
  // The blur marks the end of the edit. The field is looked up again, so the event reaches the
  // input that is in the document after typing.
  field(name).dispatchEvent(new Event('blur'))
}

/** Takes one of the store’s precounts and opens its count. The list of locations lies behind it. */
async function start(view = 'count', changes: Partial<CountTaskLocation> = {}) {
  appCache().add('invAuditId', 'A2')
  // The second last precount supplies the place. Its items are left out of the task, and its
  // `itemIndicator` becomes `indicator`, which tests override with 'Y' to have a list loaded.
  const { items: _, itemIndicator, ...place } = backEnd.store.inventory.precounts.at(-2)!
  const task = { ...place, taskType: view.toUpperCase(), indicator: itemIndicator, ...changes }
  // The list of locations is opened first, because leaving or submitting a count is expected to
  // uncover it.
  await open('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
  // The lock has to be held before the count opens; a refused lock fails the test here instead of
  // at some later step.
  expect(await $invAuditLockOut.takeTask(task)).toBe(true)
  const screen = await open<typeof AnnualAuditScanItemController>('annualAuditScanItem', { view })
  // Scans should not begin while the opening screen is still waiting for something.
  await vi.waitFor(() => expect(waits).toHaveLength(0))
  return screen
}

async function submit() {
  await tap('Submit')
  expect(await answer('Submit')).toBe('Submit Counts?')
}

/**
 * Repeats the scan until it is taken as the printer's, since the submission may not have come to
 * the point of asking for a printer yet.
 */
const linkPrinter = () =>
  vi.waitFor(() => {
    scanner.scanReceived('AABBCC112233', '')
    expect(appCache().get('printer')).toBe('AABBCC112233')
  })

beforeEach(() => enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }] }))
// Also covers a test that fails before it switches its fake timers off, so the next one does not
// inherit them.
afterEach(() => vi.useRealTimers())

test('every scan counts exactly once, however its item is looked up', async () => {
  await start()
  scan(oats, oats, oats)
  await hasCounted(['Rolled Oats Wholegrain', 3])
  // Three scans of one unknown barcode share a single lookup, and each still adds one.
  expect(backEnd.requests.filter(({ url }) => url.includes('basicinfo'))).toHaveLength(1)
  // Scans two packs and the single item of one chain at the same time.
  scan(twelve!, twelve!, twentyFour!, can!)
  // All four barcodes end up in one row, counted in single items: 12 + 12 + 24 + 1 = 49.
  await hasCounted(['Lemonade Can', 49], ['Rolled Oats Wholegrain', 3])
  scan(twelve!, oats)
  // One more pack makes 49 + 12 = 61. The oats were scanned last and move to the top, and the
  // total is 4 + 61 = 65.
  await hasCounted(['Rolled Oats Wholegrain', 4], ['Lemonade Can', 61])
  expect(counting().rows.total).toBe(65)
})

test('scans survive a look at cross-references, and nothing can be submitted while an item is being looked up', async () => {
  await start()
  scan(can!)
  await hasCounted(['Lemonade Can', 1])
  // Leaves the lookup of the oats pending, so that the cross-references open while two scans have
  // no row yet. Both must be counted after the return.
  backEnd.spoilNext('silence')
  scan(oats, oats)
  expect(counting().canSubmit).toBe(false)
  await counting().showCrossReferences(rows()[0]!)
  await opened('items-in-xref')
  await screens.back()
  await hasCounted(['Rolled Oats Wholegrain', 2], ['Lemonade Can', 1])
  expect(counting().canSubmit).toBe(true)
})

test.each([
  ['41234567890', 'Please scan item bar code and not shelf label'],
  ['0245261231000123456', 'Invalid Item Number Detected Could Not Scan'],
  ['00A0F8123456', 'Invalid Item Number Detected Could Not Scan'],
  ['99999', 'Unable to find item information for UPC : 99999'],
])('%s adds nothing to the count, and the next scan works', async (scanned, message) => {
  // Enters the store again, now with a division, which `beforeEach` does not set.
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }], division: '18' })
  await start()
  scan(scanned)
  // Waits for the refusal first, so that the next scan shows the screen is usable after it. The
  // row count of 1 then proves that the refused barcode left nothing behind.
  await vi.waitFor(() => expect(told()).toBe(message))
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
})

test('a barcode that is typed with its check digit is not mistaken for a shelf label', async () => {
  backEnd.store.items.push(newItem({ upc: '04133102471', description: 'Corn Flakes' }))
  await start()
  // The UPC 04133102471 is followed by its check digit 6. Without the leading zero this reads
  // 41331024716, eleven digits starting with 4, just like the shelf label 41234567890 that is
  // refused above.
  counting().scans.type('041331024716')
  await hasCounted(['Corn Flakes', 1])
})

test('while the size of a pack is unknown, the pack is not counted as a single item', async () => {
  await start()
  // The text picks out the request for the twelve-pack: its UPC 07016020241 without the leading
  // zero, followed by the check digit 5.
  backEnd.spoilNext({ status: 500 }, '70160202415')
  scan(twelve!)
  await vi.waitFor(() => expect(told()).toContain('Unable to find item information'))
  // The failure must not be remembered. The second scan looks the pack up again and adds 12; a
  // result of 13 would mean that the first scan had been counted as a single can.
  scan(twelve!)
  await hasCounted(['Lemonade Can', 12])
})

test('an item that the head office adds is counted as often as it was scanned', async () => {
  // The search is replaced by one that finishes without a result, so the test decides when the
  // item turns up.
  const search = vi.spyOn(nofServices, 'loadNofHOItem').mockResolvedValue()
  await start()
  scan('99999', '99999')
  await vi.waitFor(() => expect(search).toHaveBeenCalledWith('99999'))
  // The item must exist before the search is rerun, or the lookup would fail again. Both earlier
  // scans are then made good, which gives 2 without another scan.
  backEnd.store.items.push(newItem({ upc: '99999', description: 'Brought' }))
  broadcast('nofPop')
  broadcast('rerunSearch', '99999')
  await hasCounted(['Brought', 2])
})

test('a count can be corrected; while one is invalid, nothing can be submitted', async () => {
  await start()
  scan(oats, can!)
  await hasCounted(['Lemonade Can', 1], ['Rolled Oats Wholegrain', 1])
  // One count is a fraction, the other is one above the maximum of 9999. Neither enters the total,
  // which therefore shows only the single can.
  for (const wrong of ['2.5', '10000']) {
    await retype('Oats', wrong)
    await reads('Invalid Qty')
    expect([counting().canSubmit, counting().rows.total]).toEqual([false, 1])
  }
  // A scan cannot be added to an invalid count, so it is refused until the field has been
  // corrected.
  scan(oats)
  expect(told()).toBe('Fix the invalid count quantity for the item')
  await retype('Oats', '9998')
  scan(oats)
  // 9998 + 1 reaches the maximum of 9999 for the oats, and the can brings the total to 10000. The
  // limit holds for each item, not for the sum.
  expect(counting().rows.total).toBe(10000)
  scan(oats)
  expect(told()).toBe('Cannot add more than max quantity')

  // An emptied field gets its old count back, even if a scan comes first.
  rows().find(({ item }) => item.desc === 'Lemonade Can')!.count = ''
  scan(can!)
  await hasCounted(['Lemonade Can', 2], ['Rolled Oats Wholegrain', 9999])

  // The row is made invalid again before it is deleted, to show that a deleted row no longer
  // blocks the submission.
  await retype('Oats', '2.5')
  await tap('More', field('Oats').closest('.counted')!)
  await tap('Delete Item')
  expect(await answer('delete')).toBe('Delete Rolled Oats Wholegrain?')
  await hasCounted(['Lemonade Can', 2])
  expect([counting().canSubmit, counting().rows.total]).toEqual([true, 2])
})

test('whole cases are added to a count', async () => {
  await start()
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  await retype('Oats', '5')
  // Failing inside `waitFor` makes it try again until the dialog has put its input into the
  // document.
  const addCases = async (count: string) => {
    await tap('More', field('Oats').closest('.counted')!)
    await tap('Add Cases')
    const cases = await vi.waitFor(
      () => document.querySelector<HTMLInputElement>('#bulk-add-cases') ?? expect.fail(),
    )
    await type(cases, count)
    await answer('ADD')
  }
  await addCases('3')
  // A case of oats holds 12, so 5 + 3 × 12 = 41.
  await vi.waitFor(() => expect(Number(rows()[0]!.count)).toBe(41))
  // A typing error is not cut down to the maximum, where it would look like a valid count.
  await addCases('1000')
  // 41 + 1000 × 12 = 12041 stays visible although it is above 9999, and the submission is blocked
  // until somebody corrects it.
  await vi.waitFor(() => expect(Number(rows()[0]!.count)).toBe(12041))
  expect(counting().canSubmit).toBe(false)

  await retype('Oats', '10000')
  await tap('More', field('Oats').closest('.counted')!)
  await tap('Add Cases')
  await answer('CANCEL')
  // Cancelling leaves the field as it was typed, including a count that is invalid.
  expect(rows()[0]!.count).toBe('10000')

  // The device’s back key closes the dialogs that the menu has opened.
  for (const [option, question] of [
    ['Add Cases', 'Add More Counts'],
    ['Delete Item', 'Delete Rolled Oats Wholegrain?'],
  ] as const) {
    await tap('More', field('Oats').closest('.counted')!)
    await tap(option)
    await reads(question)
    hardwareKey.keyPressed('back')
    await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
  }
})

test('a precount with a list can be submitted only when all its items are counted', async () => {
  const precount = backEnd.store.inventory.precounts.at(-1)!
  const { location, locationName } = precount
  // Takes the location and the indicator from the last precount, while the other fields still come
  // from the one that `start` uses.
  await start('count', { location, locationName, indicator: 'Y' })
  await vi.waitFor(() => expect(rows()).toHaveLength(precount.items.length))
  await reads(/Items without a valid count: 3.*Enter Qty/)
  expect(counting().canSubmit).toBe(false)
  // Zero is a valid count, meaning that none were found. Only an empty field keeps the list from
  // being submitted.
  for (const row of rows()) row.count = 0
  expect(counting().canSubmit).toBe(true)
})

test('a task whose list can’t be loaded is given back', async () => {
  backEnd.spoilNext({ status: 500 }, 'seqNbr=1')
  await start('count', { indicator: 'Y' })
  await reads('An error occurred while getting list of precounts')
  // Nothing has been counted, so the back key leaves without a question, and the lock is still
  // given back.
  screens.pressBack()
  await opened('annualAuditAisleLoc')
  expect(locks()).toEqual(['true', 'false'])
})

test('counts are submitted, a label is printed, and the task is given back', async () => {
  const { task } = await start()
  scan(twelve!)
  await hasCounted(['Lemonade Can', 12])
  const error = { code: '999', description: 'The task is closed' }
  // The refusal arrives as an error inside the body of the answer, so it has to be recognised
  // there.
  backEnd.spoilNext({ body: JSON.stringify({ error }) }, 'audits')
  await submit()
  await linkPrinter()
  await reads('An error occured while trying to submit the counts')
  await answer('OK')
  await submit()
  await opened('annualAuditAisleLoc')
  // Index 1 is the second attempt. The one scan of a twelve-pack is sent as 12 pieces under the
  // UPC of the single can.
  expect(submitted()[1]).toMatchObject({
    taskType: 'COUNT',
    taskStatus: 'COMPLETED',
    location: task.location,
    itemCounts: [{ upc: Number(can), quantity: 12 }],
  })
  const [label] = backEnd.sent('printrequests').map(({ body }) => JSON.parse(body).printRequest)
  expect(label).toMatchObject({
    printLabelType: 'COUNT',
    printerName: 'AABBCC112233',
    barcode: task.barcodeId,
  })
  // The refused attempt keeps the lock: it is taken once and given back only after the submission
  // that succeeded.
  expect(locks()).toEqual(['true', 'false'])
})

test('a new precount belongs to the department of its items, also after a wrong first one was deleted', async () => {
  // Without a sequence number and a department, the task stands for a precount that the back end
  // does not know yet.
  await start('count', { seqNbr: undefined, departmentId: undefined, isNew: true })
  scan('07013010515')
  await hasCounted(['Facial Tissues', 1])
  await reads('13 Paper Goods')
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1], ['Facial Tissues', 1])
  await tap('More', field('Tissues').closest('.counted')!)
  await tap('Delete Item')
  await answer('delete')
  await reads('92 Dry Goods')
  // With the tissues gone, only the oats are left, so the department changes from 13 to 92 in the
  // task as well as on the screen.
  expect(countTask.get()!.departmentId).toBe(92)
})

test('a new precount that was recorded without an answer is corrected, not made twice', async () => {
  const { precounts } = backEnd.store.inventory
  const { task } = await start('count', { seqNbr: undefined, location: '9.9', locationName: 'A99-1' })
  // With a printer already linked, the submission does not stop to ask for a printer scan.
  appCache().add('invAuditPrinterLinked', true)
  appCache().add('printer', '1')
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  // The existing precounts load, the submission gets no answer, and then the check whether it was recorded fails.
  backEnd.spoilNext(Promise.resolve(), '/precount/ENDCAP')
  backEnd.spoilNext({ status: 0 }, 'audits')
  backEnd.spoilNext({ status: 500 }, '/precount/ENDCAP')
  await submit()
  await reads('A99-1: this may have been recorded')
  // Plays the case that the unanswered submission was recorded after all: the place now has a
  // precount with the sequence number 3.
  precounts.push({ ...newPrecount(98), fixtureType: 'ENDCAP', location: '9.9', seqNbr: 3 })
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 2])
  await submit()
  await opened('annualAuditAisleLoc')
  // The first submission had no number, as for a new precount. The second finds number 3 and
  // carries it, so the existing precount is overwritten with the quantity 2.
  expect(submitted().map(({ seqNumber }) => seqNumber)).toEqual([undefined, 3])
  expect(task.seqNbr).toBe(3)
  expect(precounts.at(-1)).toMatchObject({ status: 'COMPLETED', items: [{ quantity: 2 }] })
})

test('scans are refused while the counts are being submitted', async () => {
  await start()
  appCache().add('invAuditPrinterLinked', true)
  appCache().add('printer', '1')
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  // Holds back the answer to the submission until `arrive` is called, which keeps the screen in
  // the middle of submitting.
  const arrive = backEnd.hold('audits')
  await submit()
  await vi.waitFor(() => expect(submitted()).toHaveLength(1))
  scan(oats)
  // The count stays at 1, because a scan accepted now would be missing from the request that is
  // already under way.
  expect(rows()[0]!.count).toBe(1)
  arrive()
  await opened('annualAuditAisleLoc')
})

/** Presses the back key until the question appears. */
const pressBack = () =>
  vi.waitFor(() => {
    screens.pressBack()
    expect(document.querySelector('.dialog')).not.toBeNull()
  })

test('leaving a count asks for confirmation, and gives the task back', async () => {
  await start()
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  await pressBack()
  // Staying must keep both the lock and the scanner working, as the next scan shows.
  expect(await answer('Stay On This Page')).toBe('Leave This Page?')
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 2])
  await pressBack()
  await answer('Leave')
  await opened('annualAuditAisleLoc')
  expect(locks()).toEqual(['true', 'false'])
})

test('the next associate finds the task free, even if the former one was just asked whether they are still there', async () => {
  // Time still moves on by itself, so `waitFor` keeps polling while the test jumps ahead.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await start()
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  // 1201 seconds is one second past the 1200 for which the count runs before the question.
  await vi.advanceTimersByTimeAsync(1_201_000)
  await reads('Still There?')
  vi.useRealTimers()
  await handOverDuring('lockStatus=true&itemsNotCountedTask=false')
  // The second 'true' is the extension during which the sign-in happens. The release has to follow
  // it, or the extension would leave the task locked for the next associate.
  expect([locks(), backEnd.store.inventory.locks]).toEqual([['true', 'true', 'false'], {}])
})

// The sign-in falls either into the check for existing precounts or into the submission itself.
// Both must end with one precount, one label and no lock.
test.each(['/precount/ENDCAP', 'audits'])(
  'a new precount is made once, though the next associate signs in during %s',
  async (operation) => {
    await start('count', { seqNbr: undefined, location: '9.9' })
    appCache().add('invAuditPrinterLinked', true)
    appCache().add('printer', '1')
    scan(oats)
    await hasCounted(['Rolled Oats Wholegrain', 1])
    await handOverDuring(operation, submit)
    const made = backEnd.store.inventory.precounts.filter(({ location }) => location === '9.9')
    expect(made).toMatchObject([{ status: 'COMPLETED', items: [{ quantity: 1 }] }])
    expect(backEnd.sent('printrequests')).toHaveLength(1)
    expect(backEnd.store.inventory.locks).toEqual({})
  },
)

test('a link from the parent app asks for confirmation, even over the details; a failed unlock shows a message', async () => {
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  const [tag] = backEnd.store.inventory.tags
  await start('recount', { location: String(tag!.tag), departmentId: tag!.departmentId, seqNbr: 1 })
  await vi.waitFor(() => expect(rows().length).toBeGreaterThan(0))
  await counting().editDetails()
  await opened('annualAuditEditDetails')
  const leave = () =>
    vi.waitFor(() => {
      // Not awaited, because the navigation depends on the answer to the question that it raises.
      void $stateLoader.go('settings', {}, { startsTask: true })
      expect(document.querySelector('.dialog')).not.toBeNull()
    })
  await leave()
  expect(await answer('Stay On This Page')).toBe('Leave This Page?')
  expect(screens.front?.state).toBe('annualAuditEditDetails')
  await leave()
  // The failed unlock does not hold the associate back: the settings open all the same, and the
  // message appears there.
  backEnd.spoilNext({ status: 500 }, 'lockStatus=false&itemsNotCountedTask=false')
  await answer('Leave')
  await opened('settings')
  await reads('There was an error unlocking this task')
  // The details are gone with their count: nothing that is saved there would be sent.
  expect(screens.behind?.state).toBe('annualAuditAisleLoc')
})

test.each([
  ['agrees with its precount', 2, 0],
  ['differs from it', 1, 1],
])('an audit that %s, and is submitted while the next associate signs in', async (_, audited, resets) => {
  const precount = backEnd.store.inventory.precounts.at(-2)!
  Object.assign(precount, { status: 'COMPLETED', items: [{ upc: oats, quantity: 2 }] })
  appCache().add('printer', '1')
  await start('audit')
  appCache().add('invAuditPrinterLinked', true)
  scan(...Array.from({ length: audited }, () => oats))
  await hasCounted(['Rolled Oats Wholegrain', audited])
  await handOverDuring('audits', submit)
  expect([locks(), backEnd.store.inventory.locks]).toEqual([['true', 'false'], {}])
  expect(backEnd.sent('ENDCAP').filter(({ url }) => url.includes('taskreset'))).toHaveLength(resets)
  expect(precount.items[0]!.audited).toBe(resets ? undefined : audited)
})

test('an audit that was submitted without an answer is taken back before the next associate signs in', async () => {
  const precount = backEnd.store.inventory.precounts.at(-2)!
  Object.assign(precount, { status: 'COMPLETED', items: [{ upc: oats, quantity: 2 }] })
  await start('audit')
  for (const key of ['printer', 'invAuditPrinterLinked']) appCache().add(key, '1')
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  // The submission is recorded but its answer is lost, as the audited quantity of 1 shows below.
  backEnd.spoilNext('unheard', 'audits')
  // Each look at whether the audit was recorded fails as well, so the outcome stays open and the
  // message has to say so.
  for (let look = 0; look < 4; look++) backEnd.spoilNext({ status: 500 }, '/precount/ENDCAP/AUDIT')
  await submit()
  const said = 'A12-2: this may have been recorded. It does no harm to do it again.'
  await reads(said)
  expect(precount.items[0]!.audited).toBe(1)
  // The question repeats this message, because the usual one would claim that the counts are lost.
  await pressBack()
  expect(document.querySelector('.dialog')!.textContent).toContain(said)
  await answer('Stay On This Page')
  await handOverDuring('?fixtureType=ENDCAP&seqNbr=1')
  // The handover undoes the audited quantity and frees the lock, so the next associate finds the
  // precount as it was before the audit.
  expect([precount.items[0]!.audited, backEnd.store.inventory.locks]).toEqual([undefined, {}])
})

test('a task is given back to the audit in which it was taken, even if another audit has begun', async () => {
  await start()
  backEnd.store.audits[0]!.id = 'A3'
  // The start-up after a renewed token finds the new audit like this.
  for (const id of [undefined, 'A3']) rememberInventory({ isStoreInAnnualInventory: !!id, id })
  backEnd.spoilNext({ body: '{"taskStatus":[{}]}' }, 'lockStatus=false&itemsNotCountedTask=false')
  await $stateLoader.go('startAnnualAudit', {}, { startsTask: true })
  // By now the cache holds A3, so the release must use the id that was kept from when the task was
  // taken.
  await vi.waitFor(() => expect(appCache().get('invAuditId')).toBe('A3'))
  const taken = backEnd.requests.filter(({ url }) => url.includes('/task/lock'))
  expect(taken.map(({ headers }) => headers.auditid)).toEqual(['A2', 'A2'])
})

test('when the lock runs out, the associate is asked whether they are still there, and the lock is extended or given back', async () => {
  await start('count', {})
  const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
  await screens.back()
  await vi.waitFor(() => expect(locks()).toEqual(['true', 'false']))
  // Forgets the first round, so that `locks` reports only the count that starts next.
  backEnd.requests.length = 0
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await start()
  await wait(1200)
  await wait(1)
  expect(await answer('Continue Count')).toBe('Still There?')
  await vi.waitFor(() => expect(locks()).toEqual(['true', 'true']))
  scan(oats)
  await hasCounted(['Rolled Oats Wholegrain', 1])
  await pressBack()
  // The question about leaving is still open when the time runs out again, and must not keep the
  // other question from appearing.
  await wait(1201)
  await reads('Still There?')
  // Unanswered for 121 seconds, the question closes the count and gives the lock back.
  await wait(121)
  await opened('annualAuditAisleLoc')
  expect(locks()).toEqual(['true', 'true', 'false'])
  // No further question may come once the count is closed, so its timer must have ended with it.
  await wait(3000)
  expect(document.querySelector('.dialog')).toBeNull()
})

test('each UPC of a recount keeps its own count, even within one chain', async () => {
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  const [tag] = backEnd.store.inventory.tags
  tag!.items = [can!, twelve!].map((upc, place) => ({ upc, service: 36, store: 12, sequence: [place + 1] }))
  await start('recount', { location: String(tag!.tag), departmentId: tag!.departmentId, seqNbr: 1 })
  await vi.waitFor(() => expect(rows()).toHaveLength(2))
  scan(can!, twelve!, twelve!, can!)
  await submit()
  await vi.waitFor(() => expect(submitted()).toHaveLength(1))
  // Two cans give 2 and two twelve-packs give 2 × 12 = 24, in separate rows. In a plain count the
  // same scans would be added up in one row.
  expect(submitted()[0].itemCounts).toMatchObject([
    { upc: Number(can), quantity: 2 },
    { upc: Number(twelve), quantity: 24 },
  ])
})

test('a recount takes each package of a weighed item on its list, and the item’s number, too', async () => {
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  const [tag] = backEnd.store.inventory.tags
  const apples = '20417300000'
  tag!.items = [{ upc: apples, service: 3, store: 5, sequence: [1] }]
  await start('recount', { location: String(tag!.tag), departmentId: tag!.departmentId, seqNbr: 1 })
  await hasCounted(['Gala Apples', ''])
  // The last digits are the price.
  scan('20417300264', '20417300198')
  // Both barcodes share the digits 204173 with the listed item and differ only at the end, so each
  // package adds one.
  await hasCounted(['Gala Apples', 2])
  counting().scans.type(backEnd.store.items.find(({ upc }) => upc === apples)!.itemNbr)
  await hasCounted(['Gala Apples', 3])
  // This one starts with 204011, which matches nothing on the list, so the count stays at 3.
  scan('20401100264')
  await vi.waitFor(() => expect(told()).toBe('No recount needed for this item.'))
  await hasCounted(['Gala Apples', 3])
})

test('a recount includes the items that differ, and those that were corrected in the details', async () => {
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  const [tag] = backEnd.store.inventory.tags
  // Only the can differs between service and store, 5 against 3. The other three agree and get no
  // row at first.
  tag!.items = [
    { upc: can!, service: 5, store: 3, sequence: [2] },
    { upc: oats, service: 4, store: 4, sequence: [1] },
    { upc: '07092010378', service: 6, store: 6, sequence: [3] },
    { upc: '07092010515', service: 8, store: 8, sequence: [4] },
  ]
  const place = { location: String(tag!.tag), departmentId: tag!.departmentId, zone: 'Aisle 92' }
  await start('recount', { ...place, locationType: 'SF', isKRecount: false, seqNbr: 1 })
  await hasCounted(['Lemonade Can', ''])
  scan(oats)
  expect(told()).toBe('No recount needed for this item.')
  // The typed barcode includes its check digit.
  counting().scans.type('0701602024' + '15')
  await hasCounted(['Lemonade Can', 12])
  // After staying on the page, other packs of the item are still recognised.
  await pressBack()
  await answer('Stay On This Page')
  scan(twelve!)
  await hasCounted(['Lemonade Can', 24])
  await counting().editDetails()
  await opened('annualAuditEditDetails')
  // The details are in the order of the service’s scans.
  const [more, , none] = document.querySelectorAll<HTMLInputElement>(
    '[data-state="annualAuditEditDetails"] input',
  )
  await type(more!, '7')
  await type(none!, '0')
  await tap('SAVE')
  await opened('annualAuditScanItem')
  await submit()
  await vi.waitFor(() => expect(told()).toBe('Recount Submitted Successfully'))
  // The can is sent with 2 × 12 = 24, the corrected items with 7 and 0. The item ending in 515 was
  // neither scanned nor changed and is not sent.
  expect(submitted()[0]).toMatchObject({
    taskType: 'RECOUNT',
    itemCounts: [
      { upc: Number(can), quantity: 24, autoAdded: 'Y' },
      { upc: Number(oats), quantity: 7 },
      { upc: 7092010378, quantity: 0 },
    ],
  })
})

test('an audit leads to the items that differ from its precount, or back to the list if none do', async () => {
  Object.assign(backEnd.store.inventory.precounts.at(-2)!, {
    status: 'COMPLETED',
    items: [{ upc: oats, quantity: 2 }],
  })
  appCache().add('printer', '1')
  const audit = async (...upcs: string[]) => {
    await start('audit')
    appCache().add('invAuditPrinterLinked', true)
    scan(...upcs)
    // Submitting has to wait until the scans have been looked up and counted.
    await vi.waitFor(() => expect(counting().canSubmit).toBe(true))
    await submit()
  }
  await audit(oats, oats)
  await vi.waitFor(() => expect(told()).toBe('There are no count mismatches for this task'))
  await opened('annualAuditAisleLoc')
  await audit(oats)
  await opened('annualAuditReview')
  await reads(/Precount Counted.*Rolled Oats/)
  // The matching audit gave its lock back. The differing one still holds it, because its review is
  // open.
  expect(locks()).toEqual(['true', 'false', 'true'])
})

test('a count and its audit agree, though each associate scans another barcode of the item', async () => {
  const bar = { primeUpcNbr: '600', isInCrossReferenceChain: true }
  backEnd.store.items.push(
    newItem({ ...bar, upc: '600', description: 'Bar' }),
    newItem({ ...bar, upc: '606', description: 'Bar in gold' }),
  )
  for (const key of ['printer', 'invAuditPrinterLinked']) appCache().add(key, '1')
  for (const [view, first, then] of [
    ['count', '606', '600'],
    ['audit', '600', '606'],
  ] as const) {
    await start(view)
    scan(first)
    await vi.waitFor(() => expect(rows()).toHaveLength(1))
    scan(then)
    // Checked without waiting: once the first barcode has been looked up, the other one of the
    // chain is counted at once in the same row.
    expect(rows().map(({ count }) => count)).toEqual([2])
    await submit()
    await opened('annualAuditAisleLoc')
  }
  // Both submissions use the prime UPC 600, whichever barcode came first. Otherwise the audit
  // would report a mismatch for the same two pieces.
  expect(submitted().map(({ itemCounts }) => itemCounts[0].upc)).toEqual([600, 600])
  expect(told()).toBe('There are no count mismatches for this task')
})

test('without a task, the count closes with a message', async () => {
  countTask.remove()
  await open('annualAuditScanItem', { view: 'count' })
  await reads('Unable to get current location details')
  await answer('OK')
  await vi.waitFor(() => expect(screens.front?.state).toBe('landingPage'))
})
