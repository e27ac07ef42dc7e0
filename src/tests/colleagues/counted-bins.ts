/*
 * Scenarios about counting the third bin while its contents change in the books. The app must warn
 * about changes by a colleague, but not about those that the associate has caused or has counted
 * already. The bin is filled first, then opened and counted on one of the screens, then changed,
 * and the count is finished or an item is picked or moved. Shared scenarios are multiplied over
 * tables: `ways` holds the routes to the count of a bin, and `counts` the two screens with their
 * differing buttons.
 */
import { expect, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, heldOats, itemNamed, putOats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const bin = () => backEnd.store.bins[2]!
/**
 * Replaces the contents instead of adding to them: one line of 6 for each name, in the order
 * given, with nothing to pick.
 */
const fill = (...names: string[]) =>
  (bin().items = names.map((name) => ({ upc: itemNamed(name).upc, quantity: 6, pickQuantity: 0 })))

/**
 * Starts when the counting screen is ready, so it can follow any of the routes in `ways`. The bin
 * audit has a screen of its own and does not come through here.
 */
async function scanItems(...names: string[]) {
  await opened('backroomToolMain')
  await reads('Scan')
  // Without room on the shelves, the app offers no picks.
  for (const item of backEnd.store.items) item.shelfCapacityQty = 0
  for (const name of names) {
    await scan(itemNamed(name).upc)
    // Each item must be on the screen before the next scan or the end of the count.
    await reads(name)
  }
}

async function cap(...names: string[]) {
  await open('backroomToolStart')
  await scan('B001001003')
  await scanItems(...names)
}

async function audit(name: string) {
  await open('auditingDepts')
  await scan('B001001003')
  await opened('auditingMain')
  await scan(itemNamed(name).upc)
  await reads(name)
}

/** Picks from the newest item of a bin audit. */
async function auditAndPick(name: string, quantity: string) {
  // Sets the count to 12 before the pick, so a pick of 2 leaves 10 and a pick of 12 leaves
  // nothing.
  await audit(name)
  await enter('12', '.quantity')
  await tap('Pick Item')
  await enter(quantity, '.dialog')
  await answer('Pick')
  await reads(/pick successful/i)
}

const finalize = () => tap('Finalize Bin')

/** The two screens that count a bin. */
const counts = [
  {
    name: 'CAP',
    async count(name: string, quantity: string) {
      await cap(name)
      await enter(quantity, '.quantity')
    },
    // The menus of the two screens hang on different elements, which is why each entry brings its
    // own `action`.
    async action(named: string) {
      await tap('More', document.querySelector('.bin-item')!)
      await tap(named)
    },
    finalize,
    end: 'Scan Bin to CAP',
  },
  {
    name: 'Bin audit',
    async count(name: string, quantity: string) {
      await audit(name)
      await enter(quantity, '.quantity')
    },
    async action(named: string) {
      await tap('More', document.querySelector('.swipe-row .actions')!)
      await tap(named)
    },
    async finalize() {
      // Here the end of the count has to be confirmed, unlike in CAP, where the tap is enough.
      await tap('Finalize')
      await answer('Yes')
    },
    end: 'All Departments',
  },
]

/** All ways to the count of a bin. */
const ways: (Pick<Colleagues, 'store' | 'before'> & { name: string; openBin: () => Promise<unknown> })[] = [
  {
    name: 'CAP',
    async openBin() {
      await open('backroomToolStart')
      await scan('B001001003')
    },
  },
  {
    name: 'Counts',
    // Waits for the list of bins before the scan, because that list is the screen that has to
    // receive it.
    async openBin() {
      await open('activities', { dept: '92' })
      await tap(/^Backroom/)
      await reads('001/001/001')
      await scan('B001001003')
    },
  },
  {
    name: 'Annual inventory',
    store: { audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } },
    // The cached audit id matches the audit in `store` above.
    before() {
      for (const key of ['printer', 'invAuditPrinterLinked']) appCache().add(key, '1')
      appCache().add('invAuditId', 'A2')
    },
    async openBin() {
      await open('annualPrecountScanAisle', { view: 'count', fixtureType: 'BIN' })
      await scan('B001001003')
    },
  },
]

export default [
  ...ways.map(({ name, openBin, ...way }) => ({
    ...way,
    job: `${name}: a colleague bins an item into the bin that is being counted`,
    async prepare() {
      fill('Honey')
      await openBin()
      await scanItems('Honey')
    },
    // The books go from one item, the honey, to two, while the associate has scanned only the
    // honey.
    colleague: () => putOats(12, 2),
    send: finalize,
    reads: 'Items there now, by the books: 2. What you have not scanned leaves the bin.',
    async goOn() {
      await answer('OK')
      await scan(OATS)
      await reads('Rolled Oats')
      await finalize()
      // The rejection makes `waitFor` try again until the request has been sent. Without it, an
      // undefined result would count as success and the store would be compared too early.
      await vi.waitFor(() => backEnd.sent('finalizeAudit')[0] ?? Promise.reject())
    },
    has: () => [heldOats()[2], bin().items.length],
    is: [12, 2],
  })),
  {
    job: 'CAP: a colleague bins an item, and the count is as long as the list in the books, but has another item',
    // Both lists have two items before the colleague acts: honey and peas in the books, honey and
    // butter in the count. Equal length therefore says nothing about equal contents, and the oats
    // that make it three must still be noticed.
    async prepare() {
      fill('Honey', 'Peas')
      await cap('Honey', 'Butter Salted')
    },
    colleague: () => putOats(12, 2),
    send: finalize,
    reads: 'Items there now, by the books: 3',
    has: heldOats,
    is: [undefined, undefined, 12],
  },
  {
    job: 'CAP: a colleague picks all of an item that has been counted',
    async prepare() {
      fill('Honey', 'Peas')
      await cap('Honey', 'Peas')
    },
    // Takes the last item, which is the peas, because `fill` keeps the order of the names. Their
    // quantity in the books falls from 6 to 0.
    colleague: () => void bin().items.pop(),
    send: finalize,
    reads: 'Peas: 6 before, 0 now, by the books',
    has: () => bin().items.length,
    is: 1,
  },
  {
    job: 'CAP: a colleague bins what the associate has found there, which causes no message',
    // The oats are counted before the books know of them. When the colleague's binning adds them,
    // books and count name the same items, so there is nothing to warn about.
    async prepare() {
      fill('Honey')
      await cap('Honey', 'Rolled Oats Wholegrain')
    },
    colleague: () => putOats(12, 2),
    send: finalize,
    reads: 'Scan Bin to CAP',
    has: heldOats,
    is: [undefined, undefined, 12],
  },
  {
    job: 'Bin audit: a pick adds an item to the books, which causes no message',
    async prepare() {
      fill('Honey', 'Peas')
      await auditAndPick('Rolled Oats Wholegrain', '2')
    },
    // Changes nothing and checks the premise: the pick has put the oats into the books as a third
    // item, next to honey and peas.
    colleague: () => expect(bin().items).toHaveLength(3),
    async send() {
      await tap('Finalize')
      await answer('Yes')
    },
    reads: 'All Departments',
    // The 12 that were counted less the 2 that were picked.
    has: () => heldOats()[2],
    is: 10,
  },
  {
    job: 'Bin audit: the associate picks all of one item, and a colleague bins another one',
    async prepare() {
      fill('Honey', 'Peas')
      await auditAndPick('Honey', '12')
      // Waits for the third request for the bin's contents before the colleague acts. If that
      // request came later, it could bring the new oats along, and they would no longer be a
      // change.
      await vi.waitFor(() => expect(backEnd.sent('getBinList')).toHaveLength(3))
    },
    colleague: () => putOats(12, 2),
    async send() {
      await tap('Finalize')
      // The only counted item has been picked completely, so the app asks whether to dump the bin.
      // The colleague's 12 oats must survive the answer.
      await answer('DUMP')
    },
    reads: 'A colleague has worked here, too',
    has: heldOats,
    is: [undefined, undefined, 12],
  },
  ...counts.flatMap(({ name, count, finalize, end, action }) => [
    {
      job: `${name}: the associate picks from the bin on the item's own screen`,
      // The associate's own pick takes the books from 72 to 66 on another screen and then returns
      // to the count. The difference is their own and must not bring up a message.
      async prepare() {
        putOats(72, 2)
        await count('Rolled Oats Wholegrain', '72')
        await action('View Details')
        await tap('001/001/003')
        await enter('6', '.dialog')
        await answer('PICK')
        await reads('Pick Successful')
        await screens.back()
      },
      colleague() {},
      send: finalize,
      reads: end,
      has: heldOats,
      is: [undefined, undefined, 66],
    },
    {
      job: `${name}: a colleague picks some of an item that has been counted`,
      async prepare() {
        putOats(72, 2)
        await count('Rolled Oats Wholegrain', '72')
      },
      // Sets the books from 72 to 66, as if 6 had been picked after the count.
      colleague: () => putOats(66, 2),
      async send() {
        // Another scan of the item tells nothing about when it was counted.
        await scan(OATS)
        await enter('72', '.quantity')
        await finalize()
      },
      reads: 'Rolled Oats Wholegrain: 72 before, 66 now, by the books. Check your count.',
      // Having read the message, the associate corrects the count to 65. It goes through without a
      // second warning and replaces the 66 of the books.
      async goOn() {
        await answer('OK')
        await enter('65', '.quantity')
        await finalize()
        await reads(end)
      },
      has: heldOats,
      is: [undefined, undefined, 65],
    },
    {
      job: `${name}, Pick Item: a colleague has picked some of the item`,
      async prepare() {
        putOats(72, 2)
        await count('Rolled Oats Wholegrain', '72')
      },
      colleague: () => putOats(66, 2),
      // The pick of 12 must be held back. The books stay at 66, where a recorded pick would have
      // lowered them further.
      async send() {
        await action('Pick Item')
        await enter('12', '.dialog')
        // The same button is written differently on the two screens.
        await answer(name === 'CAP' ? 'PICK' : 'Pick')
      },
      reads: 'Rolled Oats Wholegrain: 72 before, 66 now, by the books. Check your count.',
      has: heldOats,
      is: [undefined, undefined, 66],
    },
    {
      job: `${name}, Move Item: a colleague has picked some of the item`,
      async prepare() {
        putOats(72, 0, 2)
        await count('Rolled Oats Wholegrain', '72')
      },
      // Changes the oats in the first and the third bin. The move must not start, so both still
      // hold 66 at the end.
      colleague: () => putOats(66, 0, 2),
      send: () => action('Move Item'),
      reads: 'Rolled Oats Wholegrain: 72 before, 66 now, by the books. Check your count.',
      has: heldOats,
      is: [66, undefined, 66],
    },
  ]),
  {
    job: 'CAP: a colleague has deleted the bin that is being counted',
    async prepare() {
      fill('Honey')
      await cap('Honey')
    },
    colleague: () => void backEnd.store.bins.splice(2, 1),
    send: finalize,
    reads: 'Bin 001/001/003 no longer exists',
    // A count for a bin that no longer exists must not be sent at all.
    has: () => backEnd.sent('finalizeAudit'),
    is: [],
  },
] satisfies Colleagues[]
