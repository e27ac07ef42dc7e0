/*
 * Lists cases in which a colleague changes a section, zone, aisle, item, pallet or category while
 * an associate is about to change or open it. In each case `prepare` brings the associate to the
 * last step, `colleague` writes directly into the simulated store, and `send` takes that step. The
 * screen then has to show `reads`, `goOn` continues where there is more to do, and `has` is
 * compared with `is`. The helpers at the top read the store anew on each call, because the cases
 * alter it.
 */
import { user } from '@/core/user'
import { placeModular, placesOf } from '../../../simulator/store/modulars'
import { addSections, renameZone } from '../../../simulator/store/sales-floor'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { itemNamed, OATS, oats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const MILK = '07001010241'

/**
 * Looked up on each call, because this module is loaded before a case runs and some cases replace
 * the list of sections.
 */
const place = () => backEnd.store.sections[0]!
/**
 * The section as a screen parameter. The name is written out, so it has to agree with the first
 * section of the store, A 92-1.
 */
const section = () => ({ sectionId: place().id, locationName: ['A', '92', '1'] })
const modularNamed = (name: string) => backEnd.store.modulars.find(({ description }) => description === name)!

/**
 * The names come in the order of the store's modulars, not in that of their assignment. `includes`
 * compares by identity, so `placesOf` has to return the store's own section objects.
 */
const modularsThere = () =>
  backEnd.store.modulars
    .filter((modular) => placesOf(backEnd.store, modular).includes(place()))
    .map(({ description }) => description)

/** The associate assigns the milk's modular to the section. A colleague assigns another one meanwhile. */
const otherModular = {
  // Ends before DONE, so that the associate's choice is still unsent when the colleague steps in.
  async prepare() {
    await open('aisleLocSetup', { section: section(), tab: 'reserve' })
    await tap('Assign Modular')
    await opened('aisleLocScanMod')
    await scan(MILK)
    await reads('DAIRY 1')
  },
  colleague: () => placeModular(backEnd.store, modularNamed('BREAKFAST 1'), place()),
  // This first DONE only brings up the warning about the colleague's modular. The cases decide in
  // `goOn` what happens to it.
  send: () => tap('DONE'),
  reads: /Old Modulars will be removed.\s+BREAKFAST 1\s+Scan item to keep/,
  has: modularsThere,
}

/**
 * Makes the associate a manager in a store of this division. `before` runs after the store is
 * entered and before `prepare` opens a screen.
 */
const zones = (division: string) => ({
  store: { division },
  before: () => void (user.getUser().jobCode = [{ userType: 'MANAGER' }]),
})

/**
 * Waiting for the count makes sure that the list is there before a case taps on one of its rows.
 */
async function openZones() {
  await open('aisleLocZone')
  await reads('2 Zones')
}

const zoneNames = () => backEnd.store.zones.map(({ zone }) => zone)

/**
 * Compares only the start of the text, so "B" finds the first row that begins with this letter.
 */
const rowOf = (name: string) =>
  [...document.querySelectorAll('.list > *')].find(({ textContent }) => textContent.trim().startsWith(name))!

/** Chooses an entry of the header's menu. */
async function addEntry(entry: string) {
  // The rows have a "More" of their own, so the search is limited to the header.
  await tap('More', document.querySelector('header')!)
  await tap(entry)
}

/** Assigns the oats to this section only, with this relationship type. */
function putOats(relationshipType: string) {
  const { zone, aisle, section } = place()
  // Clearing all items first leaves the oats as the only item on the sales floor. A second call
  // replaces the type: after "3" and then "12" there is one entry, with "12".
  for (const item of backEnd.store.items) item.salesFloor = []
  oats().salesFloor = [{ zone, aisle, section, relationshipType }]
}

/**
 * The way through a number drops leading zeros: "0012" would become "12". The screen is expected
 * to show the id in this form.
 */
const palletId = () => String(Number(backEnd.store.pallets[0]!.id))

/** A colleague deletes the section that the associate is about to open or to fill. */
const deletedSections: Colleagues[] = [
  {
    name: 'A 92-1',
    job: 'Assign Modular',
    prepare: otherModular.prepare,
    send: otherModular.send,
  },
  {
    name: 'A 92-1',
    job: 'Assign Item',
    async prepare() {
      await open('aisleLocSetup', { section: section(), tab: 'salesFloor' })
      await tap('Assign Item')
      await opened('aisleLocScanMod')
      await scan(itemNamed('Honey').upc)
      await reads('Honey')
    },
    send: () => tap('DONE'),
  },
  {
    name: 'A 92-1',
    job: 'Flex Item',
    async prepare() {
      // The oats start without a place, so nothing but the deleted section can stand in the way of
      // flexing them.
      for (const item of backEnd.store.items) item.salesFloor = []
      await open('aisleLocFlexItem', { nbr: OATS, desc: 'Oats' })
      await scan(place().id)
      await reads('A 92-1')
    },
    send: () => tap('DONE'),
  },
  {
    name: 'A 12-3',
    job: 'Aisle',
    async prepare() {
      await open('aisleLocSection', { aisle: { aisleId: '123', zoneName: 'A', aisleName: '12' } })
      await reads('A 12 - 3')
    },
    // The row has spaces around the hyphen, whereas the message about the deleted section says "A
    // 12-3".
    send: () => tap(/^A 12 - 3/),
  },
].map(({ name, job, ...steps }) => ({
  ...steps,
  job: `${job}: a colleague has deleted ${name}`,
  // Once A 92-1 is deleted, `place()` returns another section. The steps of these cases therefore
  // call it only in `prepare`.
  colleague() {
    const { store } = backEnd
    store.sections = store.sections.filter((one) => `${one.zone} ${one.aisle}-${one.section}` !== name)
  },
  reads: `A colleague has worked here, too${name} no longer exists. Choose another location.`,
  // Nothing may be sent to assign or remove anything. The list can be empty from the start, so the
  // result means something only because the message is awaited first.
  has: () => backEnd.requests.filter(({ url }) => /ALAssign|ALRemove/.test(url)),
  is: [],
}))

export default [
  {
    job: 'Assign Modular: a modular that a colleague has added is removed only after the associate has seen it',
    ...otherModular,
    // Now that the associate has seen BREAKFAST 1, the second DONE may remove it, and only DAIRY 1
    // stays.
    async goOn() {
      await answer('OK')
      await tap('DONE')
    },
    is: ['DAIRY 1'],
  },
  {
    job: 'Assign Modular: a modular that a colleague has added can be kept by scanning one of its items',
    ...otherModular,
    // The scanned jam belongs to BREAKFAST 1, which marks this modular as one to keep. The second
    // DONE then leaves both at the section.
    async goOn() {
      await answer('OK')
      await scan(itemNamed('Strawberry Jam').upc)
      // The jam belonged to another plan, too, so the associate has to choose one.
      await tap(/BREAKFAST 1/)
      await tap('DONE')
    },
    is: ['DAIRY 1', 'BREAKFAST 1'],
  },
  {
    job: 'Zones: a new name from a colleague isn’t overwritten by a new description',
    ...zones('18'),
    async prepare() {
      await openZones()
      await tap('More', rowOf('B'))
      await tap('Modify')
      await reads('Modify Zone')
      const description = document.querySelector('select')!
      description.value = 'Tobacco'
      // Setting the value by script fires no event, so the form would not notice the choice
      // without this one.
      description.dispatchEvent(new Event('change'))
    },
    colleague: () => renameZone(backEnd.store, 'B', 'D'),
    send: () => answer('Save'),
    reads: /B: D - /,
    // Pairs each name with whether the zone is now described as Tobacco. `['D', false]` shows that
    // the colleague's name has survived and that the associate's description was not saved with
    // it.
    has: () => backEnd.store.zones.map(({ zone, description }) => [zone, description === 'Tobacco']),
    is: [
      ['A', false],
      ['D', false],
    ],
  },
  {
    job: 'Zones: the name of a zone that a colleague has added isn’t proposed again',
    ...zones('1'),
    async prepare() {
      await openZones()
      await addEntry('Add a zone')
    },
    colleague: () => void backEnd.store.zones.push({ id: '4711', zone: 'C', description: 'Sales Floor' }),
    send: () => answer('Add'),
    reads: '3 Zones',
    // The list now holds A, B and the colleague's C, so the second dialog has to propose D.
    // Proposing C again would not give the four names below.
    async goOn() {
      await addEntry('Add a zone')
      await answer('Add')
    },
    has: zoneNames,
    is: ['A', 'B', 'C', 'D'],
  },
  {
    job: 'Zones: a zone isn’t deleted if a colleague has added aisles to it',
    ...zones('1'),
    async prepare() {
      await openZones()
      await tap('More', rowOf('B'))
      await tap('Delete')
      await reads('Delete Zone')
    },
    // The dialog was opened while B had no aisles, so this one can only be noticed when the
    // deletion is sent.
    colleague: () => void backEnd.store.aisles.push({ id: '4711', zone: 'B', aisle: '1' }),
    send: () => answer('Delete'),
    reads: 'B - Aisles: 1',
    has: zoneNames,
    is: ['A', 'B'],
  },
  {
    job: 'Aisle: no sections are added if a colleague has just added some',
    ...zones('1'),
    async prepare() {
      await open('aisleLocSection', { aisle: { aisleId: '123', zoneName: 'A', aisleName: '12' } })
      await reads('A 12 - 3')
      await addEntry('Add Sections')
    },
    // The aisle grows from three sections to four. A higher number would mean that the associate's
    // sections were added as well.
    colleague: () => addSections(backEnd.store, { zone: 'A', aisle: '12' }, 1),
    send: () => answer('Add'),
    reads: 'A 12 - Sections: 4',
    has: () => backEnd.store.sections.filter(({ zone, aisle }) => zone === 'A' && aisle === '12').length,
    is: 4,
  },
  {
    job: 'Zone: a colleague has deleted it, an aisle is added',
    ...zones('1'),
    async prepare() {
      await open('aisleLocAisle', { zone: { zoneId: '12', zoneName: 'B' } })
      await reads('No aisles')
      await addEntry('Add an aisle')
      await reads('Sections to add')
    },
    // B is the last of the two zones, so `pop` removes the one whose aisles are on the screen.
    colleague: () => void backEnd.store.zones.pop(),
    send: () => answer('Add'),
    reads: 'B no longer exists',
    has: zoneNames,
    is: ['A'],
  },
  {
    job: 'Aisle: a colleague has deleted it, sections are added',
    ...zones('1'),
    async prepare() {
      // Added at the end of the list, so that `pop` in the colleague's step removes exactly this
      // aisle.
      backEnd.store.aisles.push({ id: '4711', zone: 'B', aisle: '1' })
      await open('aisleLocSection', { aisle: { aisleId: '4711', zoneName: 'B', aisleName: '1' } })
      await reads('No Sections')
      await addEntry('Add Sections')
      await reads('Sections to add')
    },
    colleague: () => void backEnd.store.aisles.pop(),
    send: () => answer('Add'),
    reads: 'B 1 no longer exists',
    // B starts without sections, so a single one would show that some were added to the deleted
    // aisle.
    has: () => backEnd.store.sections.some(({ zone }) => zone === 'B'),
    is: false,
  },
  {
    job: 'Change Type: an item doesn’t get two types if a colleague has just changed its type',
    ...zones('18'),
    async prepare() {
      putOats('3')
      await open('aisleLocSetup', { section: section(), tab: 'salesFloor' })
      await reads('Rolled Oats')
      // The header has a "More", too. The search within the scrolling part finds that of the oats,
      // the only item there.
      await tap('More', document.querySelector('[data-state="aisleLocSetup"] .scroll')!)
      await tap('Modify')
      await reads('Change Type')
      const type = document.querySelector('select')!
      type.value = '9'
      type.dispatchEvent(new Event('change'))
    },
    colleague: () => putOats('12'),
    send: () => answer('Save'),
    reads: 'Rolled Oats Wholegrain: FEATURE',
    // The associate chose "9". A result of "12" and "9" would mean that the item had got a second
    // type, and "9" alone that the colleague's type was lost.
    has: () => oats().salesFloor.map(({ relationshipType }) => relationshipType),
    is: ['12'],
  },
  {
    job: 'Reserve: a pallet stays at the section to which a colleague has moved it',
    ...zones('18'),
    async prepare() {
      // The pallet has to lie in the section before the screen opens, or there would be nothing to
      // remove.
      backEnd.store.pallets[0]!.sectionId = place().id
      await open('aisleLocSetup', { section: section(), tab: 'reserve' })
      await reads(palletId())
      await tap('More', document.querySelector('[data-state="aisleLocSetup"] .scroll')!)
      await tap('Remove')
    },
    colleague: () => void (backEnd.store.pallets[0]!.sectionId = backEnd.store.sections[1]!.id),
    send: () => answer('Remove'),
    reads: 'A colleague has worked here, too',
    // Compares with the second section, where the colleague put the pallet. Removing it from there
    // would make this false.
    has: () => backEnd.store.pallets[0]!.sectionId === backEnd.store.sections[1]!.id,
    is: true,
  },
  {
    job: 'Flex Item: an item isn’t added twice if a colleague has put it there as a feature',
    async prepare() {
      await open('aisleLocFlexItem', { nbr: OATS, desc: 'Oats' })
      await scan(place().id)
      await reads('A 92-1')
    },
    // Type "12" is shown as FEATURE and counts as being there already, so no entry of type "3" may
    // join it.
    colleague: () => putOats('12'),
    send: () => tap('DONE'),
    reads: 'Oats: FEATURE',
    has: () => oats().salesFloor.map(({ relationshipType }) => relationshipType),
    is: ['12'],
  },
  {
    job: 'Flex Item: an item is added though a colleague has scanned it as top stock there',
    async prepare() {
      await open('aisleLocFlexItem', { nbr: OATS, desc: 'Oats' })
      await scan(place().id)
      await reads('A 92-1')
    },
    // Type "7" doesn't keep the item from being flexed, unlike "12" in the case before. The
    // associate's entry of type "3" is added after it.
    colleague: () => putOats('7'),
    send: () => tap('DONE'),
    reads: 'Item has been successfully flexed to the location',
    has: () => oats().salesFloor.map(({ relationshipType }) => relationshipType),
    is: ['7', '3'],
  },
  {
    job: 'Unconfirmed modulars: a category isn’t confirmed if a colleague has just given it a place',
    async prepare() {
      await open('aisleLocUnconfirmedMod')
      await tap(/Dry Goods/)
      await tap(/Breakfast/)
      await opened('aisleLocFlexItem')
      await reads('No Location')
      await addEntry('Manual Confirm')
    },
    colleague: () => placeModular(backEnd.store, modularNamed('BREAKFAST 1'), place()),
    send: () => answer('Confirm'),
    reads: '0921-0001-XXXX: A 92-1',
    // True means that the category is still waiting for confirmation, as the colleague's modular
    // has to be seen first. The store writes the name in capitals, while the screen shows
    // "Breakfast".
    has: () => backEnd.store.unconfirmedModulars.some(({ description }) => description === 'BREAKFAST'),
    is: true,
  },
  {
    job: 'Unconfirmed modulars: a colleague has confirmed the category, Confirm',
    async prepare() {
      await open('aisleLocUnconfirmedMod')
      await tap(/Dry Goods/)
      await tap(/Breakfast/)
      await opened('aisleLocFlexItem')
      await reads('No Location')
      await addEntry('Manual Confirm')
    },
    // Takes the category off the list while the associate's dialog is open, which is what a
    // confirmation by the colleague leaves behind.
    colleague() {
      const { store } = backEnd
      store.unconfirmedModulars = store.unconfirmedModulars.filter(
        ({ description }) => description !== 'BREAKFAST',
      )
    },
    send: () => answer('Confirm'),
    reads: /Breakfast: modular confirmed/i,
    // The associate gets the message of a confirmed modular and, after OK, returns to the list.
    async goOn() {
      await answer('OK')
      await opened('aisleLocUnconfirmedMod')
    },
    // Counts the confirmations that were sent. One is expected, so the associate's Confirm goes
    // out and isn't repeated.
    has: () => backEnd.sent('ALConfirmModStatus').length,
    is: 1,
  },
  ...deletedSections,
] satisfies Colleagues[]
