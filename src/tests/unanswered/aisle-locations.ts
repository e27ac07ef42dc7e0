/*
 * Describes changes to sections, aisles, zones and modulars whose outcome the app is left unsure
 * about. In an entry, `send` works through the screens up to the tap that makes the change, `hint`
 * holds the app's words about the doubt, and `goOn`, where present, is what the associate does
 * next. `reads` is the text expected in the end, while `has` looks into the simulated store and
 * `is` gives the value it should find there. The helpers look up the store when they are called,
 * so `before`, `send`, `colleague` and `has` work on the same data.
 */
import { expect, vi } from 'vitest'
import { user } from '@/core/user'
import { placesOf } from '../../../simulator/store/modulars'
import { addSections } from '../../../simulator/store/sales-floor'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, oats, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

const MILK = '07001010241'

/**
 * A function rather than a constant, so the section is looked up while a case runs and not when
 * the module loads.
 */
const place = () => backEnd.store.sections[0]!
/**
 * The name is written out here but the id comes from the store, so the store's first section has
 * to be the one that the app shows as A 92-1.
 */
const section = () => ({ sectionId: place().id, locationName: ['A', '92', '1'] })

/**
 * Stops at the first DONE, which makes the change. Waiting for `name` before that tap ensures that
 * the scanned item has arrived in the list; otherwise DONE could come too early.
 */
async function scanInto(tab: 'reserve' | 'salesFloor', add: string, upc: string, name: string) {
  await open('aisleLocSetup', { section: section(), tab })
  await tap(add)
  await opened('aisleLocScanMod')
  await scan(upc)
  await reads(name)
  await tap('DONE')
}

const beManager = () => void (user.getUser().jobCode = [{ userType: 'MANAGER' }])

/** Chooses an entry of the header's menu. */
async function add(entry: string) {
  // The search is limited to the header, as a page can have other buttons called More.
  await tap('More', document.querySelector('header')!)
  await tap(entry)
}

const aisle = { aisleId: '123', zoneName: 'A', aisleName: '12' }
/**
 * Has to select the same aisle as `aisle` above. That object goes to the screen, this filter
 * counts in the store.
 */
const sections = () => backEnd.store.sections.filter(({ zone, aisle }) => zone === 'A' && aisle === '12')

export default [
  {
    job: 'Section: Assign Modular, DONE, DONE',
    send: () => scanInto('reserve', 'Assign Modular', MILK, 'DAIRY 1'),
    screen: 'aisleLocScanMod',
    operation: 'ALAssignModularToSection',
    hint: 'DAIRY 1 (A 92-1): this may have been recorded. It does no harm to do it again.',
    // The second DONE repeats the assignment, which the hint allows. The modular must still be
    // listed once for the section afterwards.
    goOn: () => tap('DONE'),
    reads: 'All modulars successfully added to location',
    // `includes` compares objects by identity, so `placesOf` has to yield the store's own section
    // objects. Another modular at this section would make the list longer and fail the case.
    has: () =>
      backEnd.store.modulars
        .filter((modular) => placesOf(backEnd.store, modular).includes(place()))
        .map(({ description }) => description),
    is: ['DAIRY 1'],
  },
  {
    job: 'Section: Assign Item, DONE, back, Yes',
    send: () => scanInto('salesFloor', 'Assign Item', OATS, 'Rolled Oats'),
    screen: 'aisleLocScanMod',
    operation: 'ALAssignUPCToSection',
    hint: 'Rolled Oats Wholegrain (A 92-1): this may have been recorded. It does no harm to do it again.',
    // Here the associate leaves instead of repeating the change, so the one assignment in the
    // store must come from `send`.
    async goOn() {
      await tap('Back')
      await answer('Yes')
      await opened('aisleLocSetup')
    },
    reads: 'All items successfully flexed to location',
    // Counts the item's sales floor places that have a `relationshipType`. Places without one are
    // left out, so the result is 1 however many of those the item has.
    has: () => oats().salesFloor.filter(({ relationshipType }) => relationshipType).length,
    is: 1,
  },
  {
    job: 'Item: Flex Item, DONE, DONE',
    // The same assignment as above from the other side: the item is given and the section is
    // scanned. Reading A 92-1 first makes sure that the section was found before DONE.
    async send() {
      await open('aisleLocFlexItem', { nbr: OATS, desc: 'Oats' })
      await scan(place().id)
      await reads('A 92-1')
      await tap('DONE')
    },
    screen: 'aisleLocFlexItem',
    operation: 'ALAssignUPCToSection',
    hint: 'Oats (A 92-1): this may have been recorded. It does no harm to do it again.',
    goOn: () => tap('DONE'),
    reads: 'Item has been successfully flexed to the location',
    // DONE was tapped twice, yet one flexed place is expected. A repeated assignment must not add
    // a second.
    has: () => oats().salesFloor.filter(({ relationshipType }) => relationshipType).length,
    is: 1,
  },
  {
    job: 'Aisle: Add Sections, while a colleague adds one, too',
    before: beManager,
    // The aisle has to show 3 sections at the start, since the numbers in `goOn` build on that.
    async send() {
      await open('aisleLocSection', { aisle })
      await reads('A 12 - 3')
      await add('Add Sections')
      await answer('Add')
    },
    screen: 'aisleLocSection',
    operation: 'ALDefineMultipleSects',
    hint: 'A 12 (Sections: 1): this may have been recorded. Check before you do it again: A12 - Sections',
    // Goes straight into the store, past the app. With 3 + 1 + 1 = 5 sections, the app's expected
    // 4 no longer matches, so it can't settle the doubt by counting and has to ask.
    colleague: () => addSections(backEnd.store, { zone: 'A', aisle: '12' }, 1),
    async goOn() {
      await add('Add Sections')
      await reads('it was 3 and should be 4 with your change, but it is 5 now')
      await answer('It is recorded')
    },
    reads: 'A 12 - 5',
    // 5 is the associate's section plus the colleague's. Had the answer led to another request,
    // there would be 6.
    has: () => sections().length,
    is: 5,
  },
  {
    job: 'Zone: Add an aisle, Add an aisle',
    before: beManager,
    async send() {
      await open('aisleLocAisle', { zone: { zoneId: '12', zoneName: 'B' } })
      await reads('No aisles')
      await add('Add an aisle')
      await answer('Add')
    },
    screen: 'aisleLocAisle',
    operation: 'ALDefineAisle',
    hint: 'B 1 (Sections: 1): this may have been recorded. Check before you do it again: B - Aisles',
    // Asks for an aisle once more. The message still speaks of B 1, so the second attempt concerns
    // the same aisle and zone B ends up with one.
    goOn: () => add('Add an aisle'),
    reads: "B 1 (Sections: 1): Aisle added, but can't add sections. Try adding sections again.",
    has: () => backEnd.store.aisles.filter(({ zone }) => zone === 'B').length,
    is: 1,
  },
  {
    job: 'Zones: Add a zone',
    before: beManager,
    async send() {
      await open('aisleLocZone')
      await reads('2 Zones')
      await add('Add a zone')
      await answer('Add')
    },
    screen: 'aisleLocZone',
    operation: 'ALDefineZone',
    hint: 'Zone C: this may have been recorded. Check before you do it again: Zones',
    reads: '3 Zones',
    // Compares the names in the store's order, so a zone added twice would show up as well as a
    // missing one.
    has: () => backEnd.store.zones.map(({ zone }) => zone),
    is: ['A', 'B', 'C'],
  },
  {
    job: 'Unconfirmed modulars: a category is confirmed',
    async send() {
      await open('aisleLocUnconfirmedMod')
      await tap(/Dry Goods/)
      await tap(/Breakfast/)
      await opened('aisleLocFlexItem')
      await add('Manual Confirm')
      await answer('Confirm')
    },
    screen: 'aisleLocFlexItem',
    operation: 'ALConfirmModStatus',
    hint: 'BREAKFAST (Confirm): this may have been recorded. Check before you do it again: Modular/Aisle Maintenance',
    // The list is renewed some time after the confirmation, hence the waiting. The comparison is
    // case-sensitive: BREAKFAST in the hint doesn't count as Breakfast in the list.
    goOn: () => vi.waitFor(() => expect(document.body.textContent).not.toContain('Breakfast')),
    reads: 'Canned Food',
    has: () => backEnd.store.unconfirmedModulars.some(({ description }) => description === 'BREAKFAST'),
    is: false,
  },
] satisfies Unanswered[]
