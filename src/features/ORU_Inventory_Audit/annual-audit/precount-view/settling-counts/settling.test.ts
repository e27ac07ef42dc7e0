/*
 * Settles the differences between two counts of the same items, either a precount and its audit or
 * the service's and the store's count of a tag. The helpers review and evaluate prepare the
 * simulated store, take the lock of the task and then open the screen, in that order. A test then
 * picks or corrects counts, and submits or leaves. Results are mostly read from the requests the
 * back end recorded, so it matters which of them were sent before the screen opened.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import {
  answer,
  backEnd,
  enterStore,
  open,
  opened,
  reads,
  handOverDuring,
  tap,
  told,
  type,
} from '@/tests/test-kit'
import { $invAuditGetMismatch } from '../../../common/inventory-audit-get-mismatch.service'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import type { AnnualAuditRecountEvalController } from '../annual-audit-recount-eval.controller'
import type { AnnualAuditReviewController } from '../annual-audit-review.controller'

const upcOf = (name: string) =>
  backEnd.store.items.find(({ description }) => description.startsWith(name))!.upc

/** Taps one of an item’s counts: 0 is the first, 1 the second. */
function choose(item: string, count: 0 | 1) {
  // The first row that contains the text wins, which matters once two rows have the same
  // description.
  const row = [...document.querySelectorAll('[data-state] .counted')].find(({ textContent }) =>
    textContent!.includes(item),
  )!
  row.querySelectorAll<HTMLButtonElement>('.chip')[count]!.click()
}

/**
 * Returns the parsed bodies in the order they were sent. Failed requests are included, so a retry
 * shows up as a second entry.
 */
const sent = (operation: string) =>
  backEnd.requests.filter(({ url }) => url.includes(operation)).map(({ body }) => JSON.parse(body))
const submitted = () => sent('/mismatch/submit/').map((body) => body.mismatchItemQtySubmision)

/** Types a count in the details, which open over the screen. */
async function correct(place: number, count: string) {
  await tap('EDIT DETAIL')
  await opened('annualAuditEditDetails')
  // The details lie over another screen, so the inputs are looked up inside the details only. The
  // count is typed but not saved; the caller taps SAVE or leaves.
  const field = document.querySelectorAll<HTMLInputElement>('[data-state="annualAuditEditDetails"] input')[
    place
  ]!
  await type(field, count)
}

// A printer is linked by default. Tests that need none remove both entries after the review has
// opened.
beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }] })
  appCache().add('invAuditId', 'A2')
  appCache().add('printer', '1')
  appCache().add('invAuditPrinterLinked', true)
})

/** Opens a review of two items, which were precounted with 5 and 2, and audited with 3 and 4. */
async function review(indicator: 'Y' | 'N' = 'N') {
  const precount = backEnd.store.inventory.precounts[0]!
  precount.items = [
    { upc: upcOf('Rolled Oats'), quantity: 5, audited: 3 },
    { upc: upcOf('Honey'), quantity: 2, audited: 4 },
  ]
  // The task is the precount without its items, which come separately as the mismatch.
  const { items: _, ...place } = precount
  await open('annualAuditAisleLoc', { view: 'audit', fixtureType: 'ENDCAP' })
  const task = { ...place, taskType: 'AUDIT', indicator }
  await $invAuditLockOut.takeTask(task)
  const mismatch = await $invAuditGetMismatch.getPrecountMismatch(task)
  // Taking the task and loading the mismatch have sent requests too. With the log emptied, a
  // single '/task/lock' in a test is the one that gives the task back.
  backEnd.requests.length = 0
  const params = { view: 'audit', mismatch, barcode: { barCode: 'IAF0001', seqNumber: 1 } }
  return open<typeof AnnualAuditReviewController>('annualAuditReview', params)
}

test('a precount is released with the chosen, corrected and added counts', async () => {
  const screen = await review('Y')
  choose('Oats', 0)
  choose('Oats', 0)
  choose('Honey', 1)
  // Two clicks on the first count of the oats and one on the honey leave the review incomplete.
  // The corrected 7 settles the oats afterwards.
  expect(screen.differences.isComplete).toBe(false)
  await correct(0, '7')
  await tap('SAVE')
  await opened('annualAuditReview')
  await reads('7')
  // This 9 is dropped by leaving with EXIT, so the 7 saved before is what gets submitted.
  await correct(0, '9')
  void screens.pressBack()
  await answer('EXIT')
  await opened('annualAuditReview')
  const [first] = screen.differences.all
  // An item that was added by hand, as a copy of the first one with a second count of 8. It goes
  // to the front so that the next choose finds it before the original oats.
  screen.differences.all = [
    { ...first!, gtin: 70160202409, upc: 7016020240, autoAdded: 'N', second: { inventoryCount: 8 } },
    ...screen.differences.all,
  ]
  choose('Oats', 1)
  // The filter limits the failure to the submission. The first attempt ends in an error and keeps
  // the choices, so the second one can send them unchanged.
  backEnd.spoilNext({ status: 500 }, 'RELEASE')
  await tap('Submit')
  expect(await answer('OK')).toBe('Error')
  await tap('Submit')
  await opened('annualAuditAisleLoc')
  // Index 1 is the retry. It carries the second count 8 of the added item, the corrected 7 and the
  // honey's audited 4.
  expect(submitted()[1]).toMatchObject({
    eventType: 'ANNUAL',
    fixtureType: 'ENDCAP',
    seqNbr: 1,
    entries: [
      { gtin: 70160202409, inventoryCount: 8, autoAdded: 'N' },
      { gtin: 12345678905, inventoryCount: 7, financialCount: 7, upcDeptNbr: 92, autoAdded: 'Y' },
      { inventoryCount: 4, financialCount: 4 },
    ],
  })
  // The label lists the upc, which is the gtin without its last digit: 12345678905 becomes
  // 1234567890.
  expect(sent('printrequests')[0].printRequest).toMatchObject({
    printLabelType: 'AUDIT',
    barcode: 'IAF0001',
    upcList: [7016020240, 1234567890, Number(upcOf('Honey'))],
    printDNILabelCount: 2,
  })
  expect(sent('/task/lock')).toHaveLength(1)
})

test('an unknown item is settled with the chosen count, for the department of its precount', async () => {
  const screen = await review()
  // Keeps only the fields listed here, so the items lose their description and upc. The department
  // 14 must then turn up as upcDeptNbr in the submission.
  screen.differences.all = screen.differences.all.map(({ gtin, first, second, countSequence }) => ({
    gtin,
    acctDeptNbr: 14,
    first,
    second,
    countSequence,
  }))
  for (const item of screen.differences.shown) screen.choose(item, 'first')
  await tap('Submit')
  await vi.waitFor(() =>
    expect(submitted()).toMatchObject([
      { entries: [{ inventoryCount: 5, upcDeptNbr: 14 }, { inventoryCount: 2 }] },
    ]),
  )
})

test('without a printer, the label can be printed later as the last one', async () => {
  const screen = await review()
  appCache().remove('printer')
  appCache().remove('invAuditPrinterLinked')
  for (const item of screen.differences.shown) screen.choose(item, 'first')
  await tap('Submit')
  await reads('Scan a printer to link it')
  // Refusing to link a printer doesn't undo the submission: the screen still closes, and only the
  // label is left out.
  await answer('CANCEL')
  await opened('annualAuditAisleLoc')
  expect(sent('printrequests')).toEqual([])
  await tap('More')
  await tap('Reprint Last')
  await reads('Scan a printer to link it')
  // This scan answers the request for a printer. The label of the submitted review is then printed
  // without being scanned again.
  scanner.scanReceived('AABBCC112233', '')
  await vi.waitFor(() =>
    expect(sent('printrequests')).toMatchObject([{ printRequest: { barcode: 'IAF0001' } }]),
  )
})

test.each([
  [200, 'Audit has been successfully reset'],
  [500, 'An error occured in resetting the audit list'],
])('leaving a review takes its audit back exactly once: %i', async (status, message) => {
  const screen = await review()
  // Another screen is opened over the review, so leaving has to ask even when the review isn't in
  // front.
  await screen.showCrossReferences(screen.differences.all[0]!)
  await opened('items-in-xref')
  // Navigation is tried again until the dialog appears. Its promise is not awaited, because the
  // dialog is answered only later in the test.
  const leave = () =>
    vi.waitFor(() => {
      void $stateLoader.go('startAnnualAudit', {}, { startsTask: true })
      expect(document.querySelector('.dialog')).not.toBeNull()
    })
  await leave()
  await answer('Stay On This Page')
  expect(screens.front?.state).toBe('items-in-xref')
  // The filter matches the fixture type at the end of the reset's address, so giving back the lock
  // still succeeds.
  if (status === 500) backEnd.spoilNext({ status }, 'ENDCAP')
  await leave()
  expect(await answer('Leave')).toBe('Leave This Page?')
  if (status === 500) {
    await reads(message)
    await answer('OK')
  } else await vi.waitFor(() => expect(told()).toBe(message))
  await opened('startAnnualAudit')
  // Leaving was tried at least twice, first ending in a stay, yet one lock request and one reset
  // are expected, even if the reset fails.
  await vi.waitFor(() => expect(sent('/task/lock')).toHaveLength(1))
  expect(sent('/taskreset/ANNUAL/AUDIT/ENDCAP')).toMatchObject([{ task: { seqNbr: 1 } }])
})

/**
 * Opens the discrepancies of a tag. The service counted 5 and 6, and the store 3 and 4. Both counted 2 of the honey.
 */
async function evaluate(isKRecount = false) {
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  const [tag] = backEnd.store.inventory.tags
  Object.assign(tag!, {
    recount: 'COMPLETED',
    recountedBy: 'tnguyen ',
    items: [
      { upc: upcOf('Rolled Oats'), service: 5, store: 3, sequence: [1] },
      { upc: upcOf('Black Beans'), service: 6, store: 4, sequence: [2] },
      { upc: upcOf('Honey'), service: 2, store: 2, sequence: [3] },
    ],
  })
  const { departmentId } = tag!
  const task = { departmentId, location: String(tag!.tag), fixtureType: 'OTHER', seqNbr: 1, isKRecount }
  // The list of locations is opened first, so that the discrepancies have a screen to return to
  // when they close.
  await open('annualAuditLocation', { view: 'recountDesc', dept: departmentId })
  // The log is not emptied after this, unlike in review. A task that was taken and given back
  // therefore counts as two lock requests.
  await $invAuditLockOut.takeTask({ ...task, taskType: 'RECOUNTRELEASE' })
  return open<typeof AnnualAuditRecountEvalController>('annualAuditRecountEval', { view: 'recountDesc' })
}

test('choosing the store’s count needs a reason, which is sent with that count only', async () => {
  const screen = await evaluate()
  await reads(/Service Counted\s*tnguyen Counted/)
  // The honey has equal counts and is not shown, but it can still be corrected and is part of the
  // submission.
  expect(screen.differences.shown).toHaveLength(2)
  const reason = async (name?: string, button = 'Done') => {
    await reads('What is the reason for store count selection?')
    const reasons = [...document.querySelectorAll<HTMLElement>('.dialog label')]
    // Without a name no reason matches, and the optional chaining skips the click, so the dialog
    // is answered with nothing selected.
    reasons
      .find(({ textContent }) => textContent === name)
      ?.querySelector('input')!
      .click()
    await answer(button)
  }
  const oatsChoice = () => screen.differences.choiceOf(screen.differences.shown[0]!)
  choose('Oats', 1)
  await reason()
  // Done without a reason leaves the item unsettled.
  expect(oatsChoice()).toBeUndefined()
  choose('Oats', 1)
  await reason('Items Sold')
  expect(oatsChoice()).toEqual({ side: 'second', reason: 'item sold' })
  choose('Oats', 1)
  await reason('Bad Store Prep', 'CANCEL')
  // Cancelling a later dialog keeps the earlier choice together with its reason.
  expect(oatsChoice()?.reason).toBe('item sold')
  choose('Beans', 1)
  await reason('Service Miscounted')
  // Going back to the service's count must drop the reason given for the store's, which is why the
  // beans are sent with 6 and an empty reasonCode.
  choose('Beans', 0)
  await correct(2, '9')
  await tap('SAVE')
  await opened('annualAuditRecountEval')
  await tap('Submit')
  await vi.waitFor(() => expect(told()).toBe('Corrected counts submitted successfully'))
  expect(submitted()[0]).toMatchObject({
    taskType: 'RECOUNTRELEASE',
    entries: [
      { inventoryCount: 3, financialCount: 3, reasonCode: 'ITEM_SOLD', seqNbr: 1 },
      { inventoryCount: 6, financialCount: 6, reasonCode: '' },
      { inventoryCount: 9, financialCount: 9, reasonCode: '' },
    ],
  })
})

test('for a recounted precount no reason is needed, and leaving gives it back', async () => {
  const screen = await evaluate(true)
  await reads('Oats')
  choose('Oats', 1)
  choose('Oats', 1)
  // No dialog appears, the choice has no reason, and a second click on the same count keeps it.
  expect(screen.differences.choiceOf(screen.differences.shown[0]!)).toEqual({ side: 'second' })
  void screens.pressBack()
  await reads('will reset the edit values for the Discrepancy')
  await answer('Leave')
  await opened('annualAuditLocation')
  // Nothing is submitted, and the two lock requests are the taking and the giving back.
  expect([submitted(), sent('/task/lock')].map(({ length }) => length)).toEqual([0, 2])
})

test.each([
  ['its label is printed', true],
  ['no dialog asks for a printer', false],
])('a review that is submitted while the next associate signs in stands, and %s', async (_, isLinked) => {
  const screen = await review()
  if (!isLinked) for (const key of ['printer', 'invAuditPrinterLinked']) appCache().remove(key)
  for (const item of screen.differences.shown) screen.choose(item, 'first')
  // The next associate signs in while the submission is under way. The chosen first counts 5 and 2
  // must be stored, with no reset, no lock left and no dialog for the newcomer.
  await handOverDuring('/mismatch/submit/RELEASE', screen.submit)
  expect(backEnd.store.inventory.precounts[0]!.items).toMatchObject([{ audited: 5 }, { audited: 2 }])
  expect(sent('/taskreset/')).toEqual([])
  expect(sent('printrequests')).toHaveLength(isLinked ? 1 : 0)
  expect([backEnd.store.inventory.locks, document.querySelector('.dialog')]).toEqual([{}, null])
})

test.each([
  ['there is nothing to settle', 200, 'There are no count mismatches for this task'],
  ['the discrepancies can’t be loaded', 500, 'An error occurred while getting mismatch details'],
])('if %s, the screen closes and the tag is given back', async (_, status, message) => {
  // Queued before evaluate, which opens the screen and so loads the discrepancies. The filter
  // keeps the answer from being used up by the requests before that.
  backEnd.spoilNext({ status }, 'scanSeq=1')
  await evaluate()
  if (status === 200) await vi.waitFor(() => expect(told()).toBe(message))
  else {
    await reads(message)
    await answer('OK')
  }
  await opened('annualAuditLocation')
  expect(sent('/task/lock')).toHaveLength(2)
})
