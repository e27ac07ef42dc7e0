/*
 * Scenarios in which an associate acts on inventory data that a colleague has changed behind the
 * screen. They are played against the simulated back end: `prepare` brings the app to the last
 * step before a change, `colleague` alters the store directly, and `send` makes the app act on
 * what it still shows. The text in `reads` must then appear, `goOn` continues from there, and
 * `has` is compared with `is`. The helpers at the top return live objects of that store, so an
 * assignment to their result is what the app meets at its next request.
 */
import { expect, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { countTask } from '@/features/ORU_Inventory_Audit/common/count-task'
import { newPrecount } from '../../../simulator/store/inventory'
import { answer, backEnd, choose, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, itemNamed, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

/**
 * The cached audit id has to equal the id in the `audits` of the two stores below, because both
 * describe the same audit, A2.
 */
const before = () => {
  for (const key of ['printer', 'invAuditPrinterLinked']) appCache().add(key, '1')
  appCache().add('invAuditId', 'A2')
}
const ahead = {
  store: { audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } },
  before,
} satisfies Partial<Colleagues>
/**
 * Keeps the `before` of `ahead` but replaces its whole `store`, since a spread does not merge
 * nested objects. That is why `user` is repeated. The scenarios about missed items and recounts
 * use this state, in which the audit is in progress.
 */
const onTheDay = {
  ...ahead,
  store: { audits: [{ id: 'A2', status: 'INPROGRESS' }], user: { domain: 'HO' } },
} satisfies Partial<Colleagues>

/** Opens the details of a precount of 12 oats. */
async function openPrecount() {
  // Must come before the screen opens, so that the app reads 12 as the quantity it later compares
  // with. The scenarios built on this count from there, for example 12, then 24 from the
  // colleague, then 7.
  precountAt('A2-5').items = [{ upc: OATS, quantity: 12 }]
  await open('annualAuditInventoryPrep')
  await scan('IAF0001')
  await opened('annualAuditPrepStatus')
}

/**
 * Retries until `waits` is empty. Steps that follow then start from a screen that has finished its
 * own work.
 */
const settled = () => vi.waitFor(() => expect(waits).toHaveLength(0))
const inventory = () => backEnd.store.inventory
/**
 * Hands out the stored object, not a copy. A place that does not exist gives undefined in spite of
 * the `!`, and the scenario then fails at the first property it touches.
 */
const precountAt = (place: string) =>
  inventory().precounts.find(({ locationName }) => locationName === place)!
const tagNamed = (wanted: number) => inventory().tags.find(({ tag }) => tag === wanted)!
/** All counts that were sent, and all places that are still locked. */
const left = () => [
  ...backEnd.requests.filter(({ method, url }) => method !== 'GET' && /audits$|submit|itemtask/.test(url)),
  ...Object.keys(inventory().locks),
]

/**
 * Looked up at the time of the call, so it follows whatever store the running scenario has.
 */
const firstSection = () => backEnd.store.sections[0]!.sgln
/**
 * Adds a finished precount of 7 oats at the first section, the place that the scenarios reach by
 * scanning 40001 and that the messages call A92-1. The spread comes first so that the fields below
 * it override the defaults of `newPrecount`.
 */
const countFirstSection = () =>
  void inventory().precounts.push({
    ...newPrecount(98),
    fixtureType: 'ENDCAP',
    location: firstSection(),
    status: 'COMPLETED',
    items: [{ upc: OATS, quantity: 7 }],
  })

/**
 * Changes the existing precount in place instead of adding one, so the place still has a single
 * entry, now completed with 7 oats.
 */
const countA12 = () =>
  void Object.assign(precountAt('A12-1'), { status: 'COMPLETED', items: [{ upc: OATS, quantity: 7 }] })

/** Sets the reply to the next request that locks a task. */
const answerLock = (lock: object) =>
  backEnd.spoilNext({ body: JSON.stringify({ taskStatus: [lock] }) }, 'itemsNotCountedTask=false')

/**
 * Two steps, because the button opens a question whose answer is also called Submit. The
 * assignment of a precount asks no such question and taps the button directly.
 */
async function submit() {
  await tap('Submit')
  await answer('Submit')
}

/**
 * Opening alone is not enough here: the colleague's change has to come after the list has settled,
 * or the list could show it already and nothing would be out of date.
 */
async function list(...place: Parameters<typeof open>) {
  await open(...place)
  await settled()
}

export default [
  {
    job: 'Annual inventory: a colleague has counted the place that is chosen from the list',
    ...ahead,
    async prepare() {
      await list('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
      await reads('A12-1')
    },
    colleague: countA12,
    // The row still looks open on the screen, because the store was changed after the list had
    // been read.
    send: () => tap(/^A12-1/),
    reads: 'A12-1 is done already',
    // The 7 shows that the colleague's count has survived. The empty list shows that the
    // associate's tap has sent no count and has left no lock behind.
    has: () => [precountAt('A12-1').items[0]!.quantity, left()],
    is: [7, []],
  },
  {
    job: 'Annual inventory: a colleague has audited the precount',
    ...ahead,
    prepare: () => list('annualAuditAisleLoc', { view: 'audit', fixtureType: 'ENDCAP' }),
    colleague() {
      // Equal figures for `audited` and `quantity` leave no difference, which makes the audit of
      // this precount done without touching its status.
      for (const item of precountAt('A2-5').items) item.audited = item.quantity
    },
    send: () => tap(/^A2-5/),
    reads: 'A2-5 is done already',
    has: left,
    is: [],
  },
  {
    job: 'Annual inventory: a colleague has counted the item that was missing',
    ...onTheDay,
    async prepare() {
      await list('annualAuditLocation', { view: 'itemsMissedToCount', dept: '92' })
      await reads('Black Beans')
    },
    colleague() {
      // The entry stays in the list of missed items and gains a count of 3, so the app has to look
      // at `counted` and cannot rely on the entry being gone.
      inventory().missed.find(({ upc }) => upc === itemNamed('Black Beans').upc)!.counted = { quantity: 3 }
    },
    send: () => tap(/Black Beans/),
    reads: /UPC \d+ is done already/,
    has: left,
    is: [],
  },
  {
    job: 'Annual inventory: a colleague has recounted the tag',
    ...onTheDay,
    async prepare() {
      await list('annualAuditLocation', { view: 'recount', dept: '12' })
      await reads('Tag')
    },
    colleague: () => void (tagNamed(45).recount = 'COMPLETED'),
    // The scanned label belongs to tag 45, the one whose recount the colleague completes.
    send: () => scan('00012340045'),
    reads: /Tag\s+45 is done already/,
    has: left,
    is: [],
  },
  {
    job: 'Annual inventory: a colleague finishes a count before the app has read their name',
    ...ahead,
    prepare: () => list('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' }),
    // The place is completed and locked at the same time. The message has to say that it is done,
    // not that somebody is working there.
    colleague() {
      precountAt('A12-1').status = 'COMPLETED'
      inventory().locks[`COUNT ${precountAt('A12-1').location} 1`] = 'bsmith'
    },
    send: () => tap(/^A12-1/),
    reads: 'A12-1 is done already',
    // `left` would also list the lock that the colleague step has set, so the sent audits are
    // compared instead.
    has: () => backEnd.sent('audits'),
    is: [],
  },
  {
    job: 'Annual inventory: a colleague is counting, and the list doesn’t name them',
    ...ahead,
    prepare: () => list('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' }),
    // Leaves the store as it is and refuses the lock in the reply. The reply carries no name, so
    // the message can speak only of "a colleague".
    colleague: () => answerLock({ lockGranted: false, lockOutTimeSecs: 1200 }),
    send: () => tap(/^A12-1/),
    reads: 'A colleague is working on this task',
    has: () => backEnd.sent('audits'),
    is: [],
  },
  {
    job: 'Annual inventory: a colleague has audited the bin',
    ...ahead,
    prepare: () => list('annualAuditAisleLoc', { view: 'audit', fixtureType: 'BIN' }),
    colleague() {
      // Settles all precounts, whatever their fixture type, so the bin scanned below is done no
      // matter which one is found first.
      for (const precount of inventory().precounts)
        for (const item of precount.items) item.audited = item.quantity
    },
    send: () => scan(inventory().precounts.find(({ fixtureType }) => fixtureType === 'BIN')!.barcodeId),
    reads: 'is done already',
    // The front screen must still be the list: the scan of a finished bin may not lead on to
    // counting.
    has: () => screens.front?.state,
    is: 'annualAuditAisleLoc',
  },
  {
    job: 'Annual inventory: a new precount at a place that a colleague has just counted',
    ...ahead,
    async prepare() {
      await list('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
      await tap('Add New Precount')
      await opened('annualPrecountScanAisle')
    },
    colleague: countFirstSection,
    // The precount is added before this scan, so the warning comes at once, before any item is
    // counted.
    send: () => scan('40001'),
    reads: /A92-1 has been precounted already. Another precount is added to the one that is there/,
    goOn: () => answer('Cancel'),
    // After Cancel the associate is still on the screen that asks for a place, with nothing sent
    // and nothing locked.
    has: () => [screens.front?.state, left()],
    is: ['annualPrecountScanAisle', []],
  },
  {
    job: 'Annual inventory: two associates count a new place at once',
    ...ahead,
    // The place has no precount yet when it is scanned, so counting starts without a warning. The
    // clash can come up only at Submit.
    async prepare() {
      await list('annualPrecountScanAisle', { view: 'count', fixtureType: 'ENDCAP' })
      await scan('40001')
      await opened('annualAuditScanItem')
      await scan(OATS)
      await reads('Rolled Oats')
    },
    colleague: countFirstSection,
    send: submit,
    reads: 'A92-1 has been precounted already',
    async goOn() {
      expect(await answer('OK')).toBe('A colleague has worked here, too')
      // The first Submit has been held back completely: no count has gone out, and the lock on the
      // place has been given up.
      expect(left()).toEqual([])
      // The colleague has counted another part of the place, so the associate submits their own count, too.
      await submit()
      await reads('Label printed successfully')
    },
    // One precount is the colleague's with 7 oats, the other is the associate's own. A result of 1
    // would mean that one of them was lost or overwritten.
    has: () => inventory().precounts.filter(({ location }) => location === firstSection()).length,
    is: 2,
  },
  {
    job: 'Annual inventory: two managers assign a precount of the same place',
    ...ahead,
    async prepare() {
      await open('annualSelectPrecount')
      await open('annualPrecountScanAisle', { fixtureType: 'Endcap' })
      await scan('40001')
      await choose('Entire')
      await answer('OK')
      await opened('annualPrecountScanItem')
      await scan(OATS)
      await reads('Rolled Oats')
    },
    colleague: countFirstSection,
    send: () => tap('Submit'),
    reads: 'A92-1 has been precounted already',
    async goOn() {
      await answer('OK')
      // Checked between the two taps, because the final number of precounts would not tell which
      // tap had sent the assignment.
      expect(backEnd.sent('audits')).toEqual([])
      await tap('Submit')
      await reads('Precount Assigned')
    },
    has: () => inventory().precounts.filter(({ location }) => location === firstSection()).length,
    is: 2,
  },
  {
    job: 'Annual inventory: a colleague has settled all differences of the tag that is to be recounted',
    ...onTheDay,
    prepare: () => list('annualAuditLocation', { view: 'recount', dept: '12' }),
    colleague() {
      // Makes the two figures of each item equal but leaves `recount` alone, so the tag still
      // opens and simply has nothing left to recount.
      for (const item of tagNamed(45).items) item.store = item.service
    },
    async send() {
      await scan('00012340045')
      await opened('annualAuditScanItem')
    },
    reads: 'There are no count mismatches for this task',
    async goOn() {
      // Compares the whole text, so buttons that merely contain the word are passed over. The
      // constant hides the `submit` helper within this step.
      const submit = [...document.querySelectorAll('button')].find((one) => one.textContent === 'Submit')
      expect(submit!.disabled).toBe(true)
      // Leaving the screen has to release the lock, since `left` is expected to be empty
      // afterwards.
      await screens.back()
    },
    has: () => [tagNamed(45).recount, left()],
    is: ['INITIAL', []],
  },
  {
    job: 'Annual inventory: a colleague has corrected the same item of a precount',
    ...ahead,
    async prepare() {
      await openPrecount()
      await enter('7')
    },
    colleague: () => void (precountAt('A2-5').items[0]!.quantity = 24),
    send: () => tap('SAVE EDITS'),
    reads: 'Rolled Oats Wholegrain: 24',
    // The quantity goes from 12 to 24 by the colleague and to 7 by the associate. The first save
    // only shows the 24, which the check in the middle proves. The second save, made with that
    // knowledge, overwrites it.
    async goOn() {
      await answer('OK')
      expect(precountAt('A2-5').items[0]!.quantity).toBe(24)
      await tap('SAVE EDITS')
    },
    has: () => precountAt('A2-5').items[0]!.quantity,
    is: 7,
  },
  {
    job: 'Annual inventory: a colleague corrects a precount while its deletion is asked for',
    ...ahead,
    // Stops while the question is open, so the colleague's correction falls between asking and
    // answering.
    async prepare() {
      await openPrecount()
      await reads('Rolled Oats')
      await tap('DELETE PRECOUNT')
      await reads('Precount Data will be deleted')
    },
    colleague: () => void (precountAt('A2-5').items[0]!.quantity = 24),
    send: () => answer('DELETE'),
    reads: 'Rolled Oats Wholegrain: 24',
    async goOn() {
      await answer('OK')
      // Without this check a deletion at the first answer would go unnoticed, because the precount
      // ends up deleted in any case.
      expect(precountAt('A2-5').status).not.toBe('DELETED')
      await tap('DELETE PRECOUNT')
      await answer('DELETE')
      await opened('annualAuditInventoryPrep')
    },
    has: () => precountAt('A2-5').status,
    is: 'DELETED',
  },
  {
    job: 'Annual inventory: the lock has ended, and a colleague has settled the audit’s differences',
    ...ahead,
    async prepare() {
      precountAt('A2-5').items = [{ upc: OATS, quantity: 12 }]
      await list('annualAuditAisleLoc', { view: 'audit', fixtureType: 'ENDCAP' })
      // Has to be set before the tap that asks for the lock. The lock is granted but lasts 0
      // seconds, so it no longer protects the place while the associate counts.
      answerLock({ lockGranted: true, lockOutTimeSecs: 0 })
      await tap(/^A2-5/)
      await opened('annualAuditScanItem')
      await scan(OATS)
      await reads('Rolled Oats')
      await submit()
      await opened('annualAuditReview')
      await reads('To Submit, select')
      // Picks the second of the offered counts, which the review asks for before it can be
      // submitted.
      document.querySelectorAll<HTMLElement>('.counted .chip')[1]!.click()
    },
    // Quantity and audited count are both 9, so the colleague has left no difference to decide.
    // The 9 must still be there at the end.
    colleague: () => void (precountAt('A2-5').items = [{ upc: OATS, quantity: 9, audited: 9 }]),
    send: () => tap('Submit'),
    reads: 'A2-5 is done already',
    goOn: () => answer('OK'),
    has: () => precountAt('A2-5').items[0]!.quantity,
    is: 9,
  },
  {
    job: 'Fresh audit: a colleague has settled the same differences',
    ...ahead,
    async prepare() {
      const precount = precountAt('A2-5')
      precount.items = [{ upc: OATS, quantity: 3, audited: 4 }]
      // Puts the task in place directly instead of choosing it from a list, and does so before the
      // review opens, which shows its counts of 3 and 4.
      countTask.set({ ...precount, taskType: 'AUDIT' })
      await open('freshAuditCountReview')
      await tap('Second Count 4')
    },
    // The audited count drops from 4 to 3 and now equals the quantity. The associate's choice of 4
    // must not replace it, so the quantity stays 3.
    colleague: () => void Object.assign(precountAt('A2-5').items[0]!, { audited: 3 }),
    send: () => tap('submit counts'),
    reads: 'A2-5 is done already',
    has: () => [precountAt('A2-5').items[0]!.quantity, left()],
    is: [3, []],
  },
  {
    job: "Annual inventory: a correction that went unheard is not taken for a colleague's, and can be taken back",
    ...ahead,
    async prepare() {
      await openPrecount()
      await enter('7')
      // The change reaches the store but the app gets no confirmation, so it can't know whether 7
      // was recorded.
      backEnd.spoilNext('unheard', 'quantity')
      await tap('SAVE EDITS')
      await reads('this may have been recorded')
      await enter('12')
    },
    // Changes nothing and checks the premise: the unconfirmed 7 is in the store. The next save
    // finds 7 where the app had first read 12, and must take that as the associate's own doing.
    colleague: () => expect(precountAt('A2-5').items[0]!.quantity).toBe(7),
    send: () => tap('SAVE EDITS'),
    reads: 'Precount Saved',
    has: () => precountAt('A2-5').items[0]!.quantity,
    is: 12,
  },
  {
    job: 'Annual inventory: the lock has ended, and a colleague has counted the place',
    ...ahead,
    async prepare() {
      await list('annualAuditAisleLoc', { view: 'count', fixtureType: 'ENDCAP' })
      // With a lock of 0 seconds the colleague can complete the place while the associate is still
      // counting there.
      answerLock({ lockGranted: true, lockOutTimeSecs: 0 })
      await tap(/^A12-1/)
      await opened('annualAuditScanItem')
      await scan(OATS)
      await reads('Rolled Oats')
    },
    colleague: countA12,
    send: submit,
    reads: 'A12-1 is done already',
    goOn: () => answer('OK'),
    // The colleague's 7 oats must outlast the associate's late Submit.
    has: () => precountAt('A12-1').items[0]!.quantity,
    is: 7,
  },
] satisfies Colleagues[]
