/*
 * Exports scenarios in which two associates work on the same section at once. In each, the
 * associate's screen is opened first, a colleague then changes the simulated store behind it, and
 * after that the associate hands in work based on the older state. The outcome is read back with
 * `has`, from the store or from the requests sent, and compared with `is`. `topStock` and `outs`
 * build scenarios that differ just in their data, while `pickOats` is used as it is and once more
 * with some steps replaced.
 */
import { expect, vi } from 'vitest'
import { placeModular, placesOf } from '../../../simulator/store/modulars'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { heldOats, itemNamed, OATS, putOats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const place = { zone: 'A', aisle: '92', section: '1', relationshipType: '7' }
/**
 * Spreading `place` over a location changes nothing if the location already holds these four
 * values, so equal JSON means a match. Further keys in the location do no harm, but a missing one,
 * such as `relationshipType`, is added by the spread and makes the texts differ.
 */
const isAbove = (at: object) => JSON.stringify({ ...at, ...place }) === JSON.stringify(at)

/** Makes these items the section's topstock, and removes all others from it. */
function putAbove(...names: string[]) {
  // The place is cleared from each item first, so an item that is named and already there doesn't
  // end up with it twice.
  for (const item of backEnd.store.items) item.salesFloor = item.salesFloor.filter((at) => !isAbove(at))
  // Each item gets a copy of its own, so a later change to one location can't reach another item.
  for (const name of names) itemNamed(name).salesFloor.push({ ...place })
}

/**
 * Sorted, because the store's order of items says nothing here. The expected names are sorted the
 * same way in `topStock`.
 */
const above = () =>
  backEnd.store.items
    .filter(({ salesFloor }) => salesFloor.some(isAbove))
    .map(({ description }) => description)
    .sort()

/** Waits until the app isn't busy, because it refuses scans until then. */
const notWaiting = () => vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())

/**
 * Ends at the topstock step with nothing scanned yet, which is where the scenarios begin to
 * differ.
 */
async function startSection() {
  await open('sectionWorkDepts')
  await scan('40001')
  await reads('Check Modular Integrity')
  await tap('DONE')
  await reads('TOPSTOCK HAS NO ITEMS')
}

const OATS_NAME = 'Rolled Oats Wholegrain'
const RICE = 'Basmati Rice'
const PASTA = 'Spaghetti'
const BEANS = 'Black Beans'

/**
 * `before` is the topstock when the associate opens the section, `meanwhile` is what the colleague
 * makes of it, and the associate scans just the rice. The colleague's list counts if it holds
 * something new: pasta turned into beans gives rice and beans. If beans were merely taken off
 * pasta and beans, the rice replaces the rest.
 */
const topStock = (job: string, before: string[], meanwhile: string[], is: string[]): Colleagues => ({
  job: `Section Work: ${job}`,
  before: () => putAbove(...before),
  async prepare() {
    await startSection()
    await scan(itemNamed(RICE).upc)
    await reads('Item scanned')
  },
  colleague: () => putAbove(...meanwhile),
  send: () => tap('ALL TOPSTOCK SCANNED'),
  reads: 'Step 4 of 4',
  has: above,
  is: is.sort(),
})

/** Opens the list of items to get for dry goods. */
async function openGets() {
  await open('sectionWorkCatg', { deptNbrs: '92' })
  await tap(/^GET/)
  await reads('Find listed items:')
  await notWaiting()
}

/**
 * Replaces the whole list, with audit ids counted from 1. The department is the one that
 * `openGets` opens. Within the callback, `place` is the index and hides the location of the same
 * name above.
 */
const putGets = (...gets: [name: string, taskType: string][]) =>
  (backEnd.store.gets = gets.map(([name, taskType], place) => ({
    auditId: 1 + place,
    department: '92',
    itemNbr: itemNamed(name).itemNbr,
    taskType,
  })))

/**
 * The bin holds 5 when the list is opened and 2 when the item is tapped. The dialog has to offer
 * 2, and picking these leaves 0.
 */
const pickOats: Colleagues = {
  job: 'Section Work: an item to get is offered with the quantity that a colleague has left in the bin',
  before() {
    putGets([OATS_NAME, 'BR'])
    putOats(5, 0)
  },
  prepare: openGets,
  colleague: () => putOats(2, 0),
  send: () => tap('001/001/001'),
  reads: 'Pick - 001/001/001',
  async goOn() {
    // A 5 here would mean that the quantity came from the time when the list was loaded.
    expect(document.querySelector<HTMLInputElement>('.dialog input')!.value).toBe('2')
    await answer('PICK')
    await reads('Pick Successful')
  },
  // A bin without an entry counts as empty.
  has: () => heldOats()[0] ?? 0,
  is: 0,
}

/**
 * Fails on a second report as well, not just on a missing one.
 */
const reported = () => vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
const getsLeft = () => backEnd.store.gets.map(({ itemNbr }) => itemNbr)

/** The associate reports the oats as out in a section. A colleague closes the same section first. */
const outs = (job: string, colleaguesGets: string[], outcome: Pick<Colleagues, 'reads' | 'goOn' | 'is'>) => ({
  job: `Section Work: ${job}`,
  before() {
    backEnd.store.gets = []
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
  },
  async prepare() {
    await open('sectionWorkCatg', { deptNbrs: '92' })
    await tap(/A92-1/)
    await reads('Scan Aisle Location')
    await scan('40001')
    await reads('Check Modular Integrity')
    await tap('DONE')
    await tap('TOPSTOCK HAS NO ITEMS')
    await reads('NO OUTS TO SCAN')
    await notWaiting()
    await scan(OATS)
    await reads('Picks were created')
  },
  // Without the audits the section counts as closed by the colleague. An empty list of gets then
  // means that the oats are no longer wanted, while a list with the oats means that both have
  // reported them.
  colleague() {
    backEnd.store.sectionAudits = []
    // The return type is spelled out because `map` would otherwise infer `string[]` instead of a
    // pair.
    putGets(...colleaguesGets.map((name): [string, string] => [name, 'BR']))
  },
  send: () => tap('FINALIZE THIS SECTION'),
  has: getsLeft,
  ...outcome,
})

/**
 * A function, so that the store is searched while a scenario runs and not when this module is
 * loaded.
 */
const homeless = () => backEnd.store.modulars.find(({ planId }) => planId === '4921')!

export default [
  topStock('scanned top stock replaces the earlier one', [PASTA, RICE], [PASTA, RICE], [RICE]),
  topStock('top stock that a colleague has scanned stays', [PASTA], [BEANS], [RICE, BEANS]),
  topStock(
    'if two associates share the top stock, the scans of both are kept',
    [PASTA, RICE],
    [PASTA, BEANS],
    [RICE, PASTA, BEANS],
  ),
  topStock('an item that was only taken off doesn’t keep the others', [PASTA, BEANS], [PASTA], [RICE]),
  pickOats,
  {
    ...pickOats,
    job: 'Section Work: an item to get isn’t picked from a bin that a colleague has emptied',
    // The bin is emptied after the list was opened, so the tap has to end in a message instead of
    // the pick dialog.
    colleague: () => putOats(0),
    reads: 'Rolled Oats Wholegrain: 0',
    goOn: () => answer('OK'),
    // Counts pick requests instead of oats. The inherited `is: 0` thus comes to mean that no pick
    // was sent.
    has: () => backEnd.sent('workUserPick').length,
  },
  {
    job: 'Section Work: an item that a colleague has fetched leaves the list, and the others are saved',
    before: () => putGets([RICE, 'F'], [BEANS, 'F'], [PASTA, 'F']),
    async prepare() {
      await openGets()
      for (const name of [RICE, BEANS]) await scan(itemNamed(name).upc)
    },
    // Takes the first entry, the rice, which the associate has scanned too. The beans are still
    // saved, so just the pasta remains.
    colleague: () => backEnd.store.gets.shift(),
    send: () => tap('DONE'),
    reads: /Already off the list:\s*Basmati Rice/,
    goOn: () => answer('OK'),
    has: getsLeft,
    // A getter, because the item is looked up by name and this must wait until the scenario is
    // run.
    get is() {
      return [itemNamed(PASTA).itemNbr]
    },
  },
  outs('an out that two associates have reported is fetched once', [OATS_NAME], {
    reads: 'Finalized Section Successfully',
    goOn: reported,
    is: ['123456'],
  }),
  outs('an out that a colleague has dealt with is not fetched again', [], {
    reads: /still missing on the shelf\?\s*Rolled Oats/,
    // With "No" the report still goes out, but the list of gets stays empty. The next scenario
    // answers "Yes" and finds the oats on it.
    async goOn() {
      await answer('No')
      await reads('Finalized Section Successfully')
      await reported()
    },
    is: [],
  }),
  outs('an out that only one of two associates has reported is fetched', [], {
    reads: 'still missing on the shelf?',
    goOn: () => answer('Yes'),
    is: ['123456'],
  }),
  {
    job: 'Section Work: a modular to which a colleague has given a place gets no second one',
    async prepare() {
      await open('sectionWorkCatg', { deptNbrs: '92' })
      await tap(/No Location/)
      await opened('sectionWorkScanAL')
    },
    // The modular gets the second section while the associate stands before the first. The scan of
    // 40001 is then refused, and 40002 remains its one place.
    colleague: () => placeModular(backEnd.store, homeless(), backEnd.store.sections[1]!),
    send: () => scan('40001'),
    reads: /A92-2.*Invalid Aisle Location/,
    has: () => placesOf(backEnd.store, homeless()).map(({ id }) => id),
    is: ['40002'],
  },
] satisfies Colleagues[]
