/*
 * Scenarios about bins, sections and pallets that a colleague fills, empties or removes while the
 * associate still has the earlier state on the screen. The helpers set up the store and walk to
 * the last step, the colleague's step then edits the store directly, and the associate's tap or
 * scan must lead to the expected text. Most results are read from the store through `heldOats`,
 * whose places follow the order of the bins, so `[19, undefined, undefined]` means 19 oats in the
 * first bin and none in the next two. Others look at the rows on the screen or at the requests
 * that were sent.
 */
import { expect } from 'vitest'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { takeInHand } from '@/shared/bins/bin-selection'
import { pickPallet } from '../../../simulator/back-end/operations/picking'
import { answer, backEnd, open, opened, reads, tap, textInSight } from '../test-kit'
import { OATS, enter, heldOats, lookUpOats, putOats, scan, startBinning } from '../test-steps'
import type { Colleagues } from './colleagues'

/**
 * Goes by position in the array. Once a bin has been removed, the same number means the bin that
 * has moved up, or undefined.
 */
const bin = (place = 0) => backEnd.store.bins[place]!

/** Opens the picks of the first bin: five oats, and one of another item. */
async function openPicks() {
  // Set before the screen opens, so the app first reads 24 oats with 5 to pick. The single pick of
  // the other item keeps the list from running empty when the oats are done.
  bin().items[0] = { upc: OATS, quantity: 24, pickQuantity: 5 }
  bin().items[1]!.pickQuantity = 1
  await open('pickingDepts')
  await scan('B001001001')
  await opened('pickingMainKorvo')
  await reads('Rolled Oats')
}

/**
 * Returns the change as a function, so that it runs at the colleague's turn and not when the list
 * of scenarios is built. A pick lowers both figures: with 3, the stock goes from 24 to 21 and the
 * open pick from 5 to 2.
 */
const colleaguePicks = (quantity: number) => () => {
  bin().items[0]!.quantity -= quantity
  bin().items[0]!.pickQuantity -= quantity
}

/** Lists the bins of a rack. The second one is empty. */
async function listBins() {
  // Has to happen before the search, so that the list shows the second bin as empty.
  bin(1).items = []
  await open('backroomToolStart')
  await tap('Search')
  // The search bar is fetched after the tap that brings it up. Its text is set first and then
  // submitted, as a person would type it.
  const { searchBar } = $kvSearchBar.getSearchBarInfo()
  searchBar!.change('1/1')
  searchBar!.submit()
  await reads('001/001/002')
}

async function askToDelete() {
  // Takes the second row, which belongs to the bin that `listBins` has emptied.
  await tap('More', document.querySelectorAll('.bin')[1]!)
  await tap('Delete Bin')
}

/** Goes as far as the question whether to delete the second bin. */
async function deleteSecondBin() {
  await listBins()
  await askToDelete()
}

/**
 * The `!` is for the type only. Without a match the result is undefined, which the last scenarios
 * use to show that a row has gone.
 */
const rowOf = (name: string) =>
  [...document.querySelectorAll('.swipe-row')].find((row) => row.textContent!.includes(name))!

const sectionNamed = (aisle: string, section: string) =>
  backEnd.store.sections.find((one) => one.aisle === aisle && one.section === section)!

export default [
  {
    job: 'Picks of a bin: a colleague picks 3 of 5, the associate is offered 2',
    prepare: openPicks,
    colleague: colleaguePicks(3),
    send: () => scan(OATS),
    reads: 'Rolled Oats Wholegrain: 2 left to pick. Your pick is not recorded. Scan the item again.',
    // The first scan records nothing and reports the 2 that are left. The second scan offers them,
    // and the pick takes the stock from 21 to 19.
    async goOn() {
      await answer('OK')
      await scan(OATS)
      await answer('Pick')
    },
    has: heldOats,
    is: [19, undefined, undefined],
  },
  {
    job: 'Picks of a bin: a pick that has grown is offered with its new quantity, without a message',
    prepare: openPicks,
    // The open pick grows from 5 to 6 while the stock stays at 24. More work is no conflict, so
    // the new quantity is simply offered, and 24 less 6 leaves 18.
    colleague: () => (bin().items[0]!.pickQuantity = 6),
    send: () => scan(OATS),
    reads: 'Rolled Oats',
    goOn: () => answer('Pick'),
    has: heldOats,
    is: [18, undefined, undefined],
  },
  {
    job: 'Picks of a bin: a colleague has picked all while the associate was asked how many',
    async prepare() {
      await openPicks()
      await scan(OATS)
      // The quantity is typed before the colleague acts, so the change falls between the question
      // and its answer.
      await enter('5', '.dialog')
    },
    colleague: colleaguePicks(5),
    send: () => answer('Pick'),
    reads: 'Rolled Oats Wholegrain: nothing is left to pick. Your pick is not recorded',
    goOn: () => answer('OK'),
    // The stock of 19 is 24 less the colleague's 5; a second pick would have made it 14. The one
    // remaining row is the other item.
    has: () => [heldOats()[0], document.querySelectorAll('.bin-item').length],
    is: [19, 1],
  },
  {
    job: 'Picks of a bin: "Not in Bin" is tapped after a colleague has picked the item',
    async prepare() {
      await openPicks()
      // Opens the menu while the item is still to be picked, so "Not in Bin" is chosen from an
      // outdated menu.
      await tap('More', document.querySelector('.bin-item')!)
    },
    colleague: colleaguePicks(5),
    send: () => tap('Not in Bin'),
    reads: 'Rolled Oats Wholegrain: nothing is left to pick. Your pick is not recorded',
    has: heldOats,
    is: [19, undefined, undefined],
  },
  {
    job: 'Bin list: a colleague fills the empty bin that is about to be deleted',
    prepare: deleteSecondBin,
    // Puts 12 oats into the second bin after the associate has been asked, so the deletion would
    // take stock with it.
    colleague: () => putOats(12, 1),
    send: () => answer('DELETE'),
    reads: 'Bin 001/001/002 was not deleted. Items there now, by the books: 1.',
    goOn: () => answer('OK'),
    has: heldOats,
    is: [undefined, 12, undefined],
  },
  {
    job: 'Bin list: a colleague has deleted the bin already',
    prepare: deleteSecondBin,
    // Removes one bin at index 1, the one in question.
    colleague: () => void backEnd.store.bins.splice(1, 1),
    send: () => answer('DELETE'),
    reads: 'Bin 001/001/002 has been successfully deleted',
    goOn: () => answer('OK'),
    // The aim is reached already, so the associate reads of success although no request to delete
    // was sent. The row still has to leave the list.
    has: () => [backEnd.sent('ALDeleteBin').length, document.querySelectorAll('.bin').length],
    is: [0, 3],
  },
  {
    job: 'Bin list: an item that the associate has just counted there causes no message',
    async prepare() {
      await listBins()
      // Shelves without capacity have no room for picks, so no offer to pick gets in the way of
      // the count.
      for (const item of backEnd.store.items) item.shelfCapacityQty = 0
      await scan('B001001002')
      await opened('backroomToolMain')
      await reads('Scan')
      await scan(OATS)
      await reads('Rolled Oats')
      await tap('Finalize Bin')
      await opened('binListSearch')
      // Waits until the row itself shows the item just counted. Asking for the deletion earlier
      // would test the outdated row instead.
      await reads(/001\/001\/002Case - Backroom ?1 /)
      await askToDelete()
    },
    // Changes nothing and confirms that the associate's own count has reached the store. That item
    // is known to them and must not be reported as a colleague's.
    colleague: () => expect(bin(1).items).toHaveLength(1),
    send: () => answer('DELETE'),
    reads: 'Bin 001/001/002 has been successfully deleted',
    has: () => document.querySelectorAll('.bin').length,
    is: 3,
  },
  ...[
    {
      name: 'Bin audit',
      from: 'auditingDepts' as const,
      screen: 'auditingMain' as const,
      button: 'Finalize',
    },
    {
      name: 'CAP',
      from: 'backroomToolStart' as const,
      screen: 'backroomToolMain' as const,
      button: 'Finalize Bin',
    },
  ].map(({ name, from, screen, button }) => ({
    job: `${name}: a colleague bins into the bin that is about to be dumped`,
    async prepare() {
      // The bin is empty and nothing gets scanned, so finishing the count leads to the question
      // about dumping it.
      bin(2).items = []
      await open(from)
      await scan('B001001003')
      await opened(screen)
      await reads('Scan')
      await tap(button)
      await reads('Dump Bin')
    },
    // The 12 oats arrive while the question is open. They must still be in the third bin after
    // DUMP has been answered.
    colleague: () => putOats(12, 2),
    send: () => answer('DUMP'),
    reads: 'Bin 001/001/003 has changed since you began. Items there now, by the books: 1.',
    goOn: () => answer('OK'),
    has: heldOats,
    is: [undefined, undefined, 12],
  })),
  {
    job: 'Binning: a colleague has deleted the bin for the scanned items',
    prepare: startBinning,
    // The bin at index 2 is 001/001/003, the one that the message names.
    colleague: () => void backEnd.store.bins.splice(2, 1),
    send: () => tap('Finalize'),
    reads: /A colleague has worked here, too ?Bin 001\/001\/003 no longer exists/,
    goOn: () => answer('OK'),
    // The items stay listed, because they still need a bin.
    has: () => /Rolled Oats/.test(textInSight()),
    is: true,
  },
  {
    job: 'Binning, Move Item: a colleague has deleted the bin that is scanned',
    async prepare() {
      // Oats in the first two bins give the move a choice of two. After the first has been
      // deleted, one row is left.
      putOats(4, 0, 1)
      await startBinning()
      await tap('Move Item')
      await opened('moveItemBinList')
    },
    colleague: () => void backEnd.store.bins.shift(),
    send: () => scan('B001001001'),
    reads: /A colleague has worked here, too ?Bin 001\/001\/001 no longer exists/,
    has: () => document.querySelectorAll('.bin').length,
    is: 1,
  },
  {
    job: 'Item: a colleague has deleted the bin that is tapped for a pick',
    async prepare() {
      putOats(12, 0)
      await lookUpOats()
    },
    colleague: () => void backEnd.store.bins.shift(),
    send: () => tap('001/001/001'),
    reads: 'Bin 001/001/001 no longer exists',
    // The missing bin has to be noticed before a pick is sent, so the list of such requests stays
    // empty.
    has: () => backEnd.sent('workUserPick'),
    is: [],
  },
  {
    job: 'Binning: a pallet that a colleague has combined does not keep the others from being binned',
    store: { division: '18' },
    async prepare() {
      await open('start-binning')
      await tap('Multiple')
      for (const label of ['880001', '880002']) {
        await scan(label)
        // Waits for each label to show up before the next scan, so that both pallets are taken in.
        await reads(label)
      }
      await tap('Next')
      await opened('select-pallet')
    },
    colleague() {
      const { store } = backEnd
      // One of the two chosen pallets disappears from the store, while the other stays as it was.
      store.pallets = store.pallets.filter(({ id }) => id !== '880001')
    },
    send: () => scan(sectionNamed('12', '3').id),
    reads: /A colleague has worked here, too ?Pallet ID 880001/,
    async goOn() {
      await answer('OK')
      // The first scan of the section only reports the missing pallet. The same section is scanned
      // again to bin the one that remains.
      await scan(sectionNamed('12', '3').id)
      await reads('Pallet binned successfully')
    },
    has: () =>
      backEnd.store.pallets.find(({ id }) => id === '880002')!.sectionId === sectionNamed('12', '3').id,
    is: true,
  },
  {
    job: 'Binning: a colleague has deleted the section that is chosen for a pallet',
    store: { division: '18' },
    async prepare() {
      await open('start-binning')
      await scan('880001')
      await opened('select-pallet')
      await tap('Search')
      const { searchBar } = $kvSearchBar.getSearchBarInfo()
      searchBar!.change('A12')
      searchBar!.submit()
      await opened('multi-bin-select')
    },
    colleague() {
      const { store } = backEnd
      // The section is compared as an object. `sectionNamed` can still find it during the
      // filtering, because the new array replaces the old one only when the filter has finished.
      // Afterwards the lookup gives undefined.
      store.sections = store.sections.filter((section) => section !== sectionNamed('12', '3'))
    },
    send: () => tap(/^A12-3/),
    reads: /A colleague has worked here, too ?Bin A12-3 no longer exists/,
    // No section may be noted on the pallet, since the chosen one is gone.
    has: () => backEnd.store.pallets.find(({ id }) => id === '880001')!.sectionId,
    is: undefined,
  },
  ...[
    { name: 'is scanned', send: () => scan('870003') },
    { name: 'is not in the bin', send: () => tap('Pallet not in Bin', rowOf('870003')) },
  ].map(({ name, send }) => ({
    job: `Pallets to pick: a colleague has picked the pallet that ${name}`,
    store: { division: '18' },
    async prepare() {
      const { sgln } = backEnd.store.sections.at(-6)!
      // The bin is taken in hand before the screen opens, with the same `sgln` that the screen
      // gets.
      takeInHand({ bin: 'A75-2', sgln })
      await open('pickingMainTallis', { sgln, sensitivityLevel: 3 })
      await reads('870003')
    },
    // Uses the simulator's own operation, so the store changes just as it would for a pick made in
    // the app.
    colleague: () => void pickPallet(backEnd.store, '870003'),
    send,
    reads: 'Pallet was successfully deleted from the bin',
    has: () => !!rowOf('870003'),
    is: false,
  })),
] satisfies Colleagues[]
