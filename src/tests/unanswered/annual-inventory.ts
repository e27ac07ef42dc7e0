/*
 * Describes precounts, audits and recounts of the annual inventory, and one fresh audit, whose
 * changes are left in doubt. The entries spread `task`, or `onTheDay` once the inventory has
 * begun, which bring the audit, the user and the cached settings that the screens start from.
 * Their `send` goes through the screens to the submitting tap, mostly with the helpers for
 * counting, assigning and choosing counts. Afterwards `has` reads precounts, tags, locks or print
 * requests from the simulated back end, so a change that was lost or made twice shows up in
 * numbers.
 */
import { expect } from 'vitest'
import { appCache } from '@/core/app-cache'
import { countTask } from '@/features/ORU_Inventory_Audit/common/count-task'
import { newPrecount } from '../../../simulator/store/inventory'
import { answer, backEnd, edit, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, itemNamed, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

/** The associate can't cancel these changes, so the connection breaks instead. */
const task = {
  store: { audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } },
  // The audit id has to be that of the audit in `store`. An entry that sets its own `before` after
  // the spread replaces this one as a whole and has to add these settings itself.
  before() {
    for (const key of ['printer', 'invAuditPrinterLinked']) appCache().add(key, '1')
    appCache().add('invAuditId', 'A2')
  },
  isAwaited: true,
} satisfies Partial<Unanswered>

/**
 * The spread is shallow, so the new `store` replaces the old one completely. That is why the user
 * has to be given again.
 */
const onTheDay = { ...task, store: { audits: [{ id: 'A2', status: 'INPROGRESS' }], user: { domain: 'HO' } } }

const precounts = () => backEnd.store.inventory.precounts
/**
 * Finds a precount by the name of its place. With an unknown name the result is undefined, and the
 * case fails at the next property that it reads.
 */
const precountAt = (place: string) => precounts().find(({ locationName }) => locationName === place)!
/** The number of locked tasks. A finished task must not stay locked. */
const locks = () => Object.keys(backEnd.store.inventory.locks).length
/**
 * Counts the requests to print, not the messages about them, so a label printed twice gives 2.
 */
const labels = () => backEnd.sent('printrequests').length

/**
 * The first tap opens a question whose button has the same word. The request is made after the
 * answer.
 */
async function submit() {
  await tap('Submit')
  await answer('Submit')
}

async function countOats(view: 'count' | 'audit', place: string) {
  await open('annualAuditAisleLoc', { view, fixtureType: 'ENDCAP' })
  // The entry's text has to begin with the place but may go on after it.
  await tap(new RegExp(`^${place}`))
  await opened('annualAuditScanItem')
  await scan(OATS)
  await reads('Rolled Oats')
}

/** Chooses the first or the second count of every item. The second one is that of the audit or the store. */
async function chooseAll(count: 1 | 2) {
  // Without this wait the loop below could run before the items are there. It would then find
  // nothing to click and end without an error.
  await reads('To Submit, select')
  for (const one of document.querySelectorAll<HTMLElement>('.counted'))
    one.querySelectorAll<HTMLElement>('.chip')[count - 1]?.click()
}

/**
 * Returns the section's `sgln`, not its `id`, because that is what a precount keeps as its
 * `location`.
 */
const firstSection = () => backEnd.store.sections[0]!.sgln

/**
 * Fills in the form but leaves Submit to the caller, so that a case can still prepare the back
 * end's answers before the change is sent.
 */
async function assign() {
  const location = firstSection()
  const place = { type: 'SF', location, name: 'A1-1', id: '40001', itemChoice: 'Individual', comments: '' }
  await open('annualSelectPrecount')
  await open('annualPrecountScanItem', { fixtureType: 'Endcap', place })
  await scan(OATS)
  await reads('Rolled Oats')
}

/**
 * Counts by location. It starts at 0, so after one assignment 1 is right, and 2 means that
 * somebody else has assigned one there or the request was made twice.
 */
const assigned = () => precounts().filter(({ location }) => location === firstSection()).length

export default [
  {
    job: 'Annual inventory: START INVENTORY',
    ...task,
    // The release is asked for on the preparation screen and turns the status from INITIAL, as set
    // in `task`, into INPROGRESS.
    async send() {
      await open('startAnnualAudit')
      await tap('Inventory Prep Status')
      await tap('PRECOUNT RELEASE')
      await answer('START INVENTORY')
    },
    screen: 'annualAuditInventoryPrep',
    operation: 'release',
    reads: 'Switched to Inventory Day mode',
    has: () => backEnd.store.audits[0]!.status,
    is: 'INPROGRESS',
  },
  {
    job: 'Annual inventory: a listed precount is counted',
    ...task,
    async send() {
      await countOats('count', 'A12-2')
      await submit()
    },
    screen: 'annualAuditScanItem',
    operation: 'audits',
    reads: 'Label printed successfully',
    // One item counted, one label printed and no task locked. Together they show that the count
    // was stored, that printing was not repeated and that the task was released.
    has: () => [precountAt('A12-2').items.length, labels(), locks()],
    is: [1, 1, 0],
  },
  {
    job: 'Annual inventory: a precount is audited',
    ...task,
    async send() {
      await countOats('audit', 'A2-5')
      await submit()
    },
    screen: 'annualAuditScanItem',
    operation: 'audits',
    reads: 'Precount Counted',
    // A single scan of the oats makes an audited count of 1.
    has: () => precountAt('A2-5').items[0]!.audited,
    is: 1,
  },
  {
    job: 'Annual inventory: the audit’s mismatch is settled',
    ...task,
    // Goes one step further than the case before: submitting the audit leads to the review, and
    // the change in doubt is the choice made there. `chooseAll(2)` takes the audit's count.
    async send() {
      await countOats('audit', 'A2-5')
      await submit()
      await opened('annualAuditReview')
      await chooseAll(2)
      await tap('Submit')
    },
    screen: 'annualAuditReview',
    operation: 'RELEASE',
    reads: 'Corrected counts submitted successfully',
    // The quantity becomes 1, which is what the audit counted with its single scan.
    has: () => [precountAt('A2-5').items[0]!.quantity, labels(), locks()],
    is: [1, 1, 0],
  },
  {
    job: 'Fresh audit: its differences are settled',
    ...task,
    // Sets up the mismatch by hand instead of counting: 3 from the count and 4 from the audit. The
    // items have to be replaced before `precount` is spread into the task, or the task would carry
    // the old ones.
    async send() {
      const precount = precountAt('A2-5')
      precount.items = [{ upc: OATS, quantity: 3, audited: 4 }]
      countTask.set({ ...precount, taskType: 'AUDIT' })
      await open('freshAuditCountReview')
      await tap('Second Count 4')
      await tap('submit counts')
    },
    screen: 'freshAuditCountReview',
    operation: 'RELEASE',
    reads: 'Corrected counts submitted successfully',
    // The second count was chosen, so the quantity goes from 3 to 4.
    has: () => precountAt('A2-5').items[0]!.quantity,
    is: 4,
  },
  {
    job: 'Annual inventory: a new precount is counted',
    ...task,
    // Starts from a place that has no precount yet. Scanning 40001 selects the section that
    // `assigned` counts at.
    async send() {
      await open('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
      await tap('Add New Precount')
      await opened('annualPrecountScanAisle')
      await scan('40001')
      await opened('annualAuditScanItem')
      await scan(OATS)
      await reads('Rolled Oats')
      await submit()
    },
    screen: 'annualAuditScanItem',
    operation: 'audits',
    reads: 'Label printed successfully',
    has: () => [assigned(), labels()],
    is: [1, 1],
  },
  {
    job: 'Annual inventory: a precount is assigned',
    ...task,
    async send() {
      await assign()
      await tap('Submit')
    },
    screen: 'annualPrecountScanItem',
    operation: 'audits',
    reads: 'Precount Assigned',
    has: assigned,
    is: 1,
  },
  {
    job: 'Annual inventory: a precount is assigned, and a colleague assigns one there, too',
    ...task,
    async send() {
      await assign()
      // At first, the app can't find out whether the change was made.
      backEnd.spoilNext(Promise.resolve(), '/precount/ENDCAP')
      // The entry above leaves the first matching request alone, so the app learns that there are
      // 0 precounts. The next four fail with status 500. The order matters, and so does the
      // position after `assign()`: requests made while the screens open must not use these up.
      for (let look = 0; look < 4; look++) backEnd.spoilNext({ status: 500 }, '/precount/ENDCAP')
      await tap('Submit')
    },
    screen: 'annualPrecountScanItem',
    operation: 'audits',
    hint: 'Check before you do it again: Inventory Prep Status',
    // The fixture type and the location come after the spread so that they replace those of the
    // new precount. Without this location `assigned` would not count it.
    colleague() {
      precounts().push({ ...newPrecount(98), fixtureType: 'ENDCAP', location: firstSection() })
    },
    // The app saw 0 and expects 1 after its change, but finds 2 because of the colleague's
    // precount. It can't tell whose is whose, so the associate decides.
    async goOn() {
      await tap('Submit')
      await reads('it was 0 and should be 1 with your change, but it is 2 now')
      // The returned text is checked too: the question has to name the place that it is about.
      expect(await answer('It is recorded')).toBe('Precount of A1-1')
    },
    reads: 'Precount Assigned',
    has: assigned,
    is: 2,
  },
  {
    job: 'Annual inventory: a precount’s counts are corrected',
    ...task,
    // The scanned label has to open the precount at A2-5, because that is where `has` looks for
    // the 7.
    async send() {
      await open('annualAuditInventoryPrep')
      await scan('IAF0001')
      await opened('annualAuditPrepStatus')
      await enter('7')
      await tap('SAVE EDITS')
    },
    screen: 'annualAuditPrepStatus',
    operation: 'quantity',
    reads: 'this may have been recorded. It does no harm to do it again.',
    has: () =>
      precountAt('A2-5')
        .items.map(({ quantity }) => quantity)
        .includes(7),
    is: true,
  },
  {
    job: 'Annual inventory: a precount is deleted',
    ...task,
    async send() {
      await open('annualAuditInventoryPrep')
      await scan('IAF0001')
      await opened('annualAuditPrepStatus')
      await tap('DELETE PRECOUNT')
      await answer('DELETE')
    },
    screen: 'annualAuditPrepStatus',
    operation: 'seqNbr=1&dept=92',
    reads: 'Precount Deleted',
    // A deleted precount stays in the store and changes its status, so it can still be found by
    // its place.
    has: () => precountAt('A2-5').status,
    is: 'DELETED',
  },
  {
    job: 'Annual inventory: a tag is recounted',
    ...onTheDay,
    async send() {
      await open('annualAuditLocation', { view: 'recount', dept: '12' })
      await reads('Tag')
      await scan('00012340045')
      await opened('annualAuditScanItem')
      // Waits for at least one item. With SKUs 0 there would be no fields yet, and the loop below
      // would edit nothing.
      await reads(/SKUs [1-9]/)
      // Limited to this screen's element, so that fields elsewhere in the document are left alone.
      const fields = document.querySelectorAll<HTMLInputElement>('[data-state="annualAuditScanItem"] input')
      // The range from 0 to the length covers the whole old value: 12 becomes 6, not 612.
      for (const field of fields) await edit(field, '6', 0, field.value.length)
      await submit()
    },
    screen: 'annualAuditScanItem',
    operation: 'audits',
    reads: 'Recount Submitted Successfully',
    has: () => backEnd.store.inventory.tags.find(({ tag }) => tag === 45)!.recount,
    is: 'COMPLETED',
  },
  {
    job: 'Annual inventory: a recount’s differences are settled',
    ...onTheDay,
    // `chooseAll(1)` takes the first count of each item, here that of the service.
    async send() {
      await open('annualAuditLocation', { view: 'recountDesc', dept: '92' })
      await tap(/^Tag/)
      await opened('annualAuditRecountEval')
      await chooseAll(1)
      await tap('Submit')
    },
    screen: 'annualAuditRecountEval',
    operation: 'RECOUNTRELEASE',
    reads: 'Corrected counts submitted successfully',
    // Settled means that both counts of each item agree. `every` is also true for an empty list,
    // so the first tag needs items for this to say something.
    has: () => backEnd.store.inventory.tags[0]!.items.every(({ service, store }) => service === store),
    is: true,
  },
  {
    job: 'Annual inventory: an item that nobody counted',
    ...onTheDay,
    async send() {
      await open('annualAuditLocation', { view: 'itemsMissedToCount', dept: '92' })
      await tap(/Black Beans/)
      await opened('annualAuditNotCounted')
      await enter('12')
      await tap('NO TAG')
    },
    screen: 'annualAuditNotCounted',
    operation: 'itemtask',
    reads: 'Corrected counts submitted successfully',
    // Until the item is counted, `counted` is missing and the result is undefined. That differs
    // from 12 but doesn't throw.
    has: () =>
      backEnd.store.inventory.missed.find(({ upc }) => upc === itemNamed('Black Beans').upc)?.counted
        ?.quantity,
    is: 12,
  },
] satisfies Unanswered[]
