/*
 * Describes binning, moving, picking, auditing and stocking whose outcome the app is left unsure
 * about. Since these add to or take from a quantity, doing one twice would falsify the bin, so the
 * quantities in the cases are chosen to make a repetition visible. `before` fills the bins, `send`
 * makes the change in doubt, `colleague` alters the same bin behind the app's back, and `goOn`
 * carries on until the app tells what became of the change. `has` mostly reads the first three
 * bins: `heldOats` gives the oats in them, with undefined for a bin without any, and `held` the
 * content of the third.
 */
import { expect, vi } from 'vitest'
import { fromDevice } from '@/core/app-cache'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import {
  OATS,
  enter,
  heldOats,
  itemNamed,
  lookUpOats,
  oats,
  putOats,
  scan,
  startBinning,
} from '../test-steps'
import type { Unanswered } from './unanswered'

/**
 * Each item gets 6 and nothing to pick, so an item left alone by a case can be recognised by its
 * 6.
 */
const binHolding = (...names: string[]) =>
  names.map((name) => ({ upc: itemNamed(name).upc, quantity: 6, pickQuantity: 0 }))

/** A colleague changes the quantity of oats in a bin. */
const changeOats = (place: number, by: number) =>
  void (backEnd.store.bins[place]!.items.find(({ upc }) => upc === OATS)!.quantity += by)

/** The content of the third bin. */
const held = () => backEnd.store.bins[2]!.items.map(({ upc, quantity }) => [upc, quantity])

/**
 * Scanning the bin makes the move at once, without a further tap, so the helper ends with the
 * change that is in doubt.
 */
async function moveToFirstBin() {
  await startBinning()
  await tap('Move Item')
  await opened('moveItemBinList')
  await scan('B001001001')
}

/**
 * The order matters: the quantities that the case compares in the end are listed in the same
 * order.
 */
const THREE = ['Rolled Oats Wholegrain', 'Honey', 'Peas']

/**
 * Waits for each name before the next scan, so that no scan comes while the one before is still
 * being looked up. Finalize is left to the caller.
 */
async function binThree() {
  await open('binningEnterBin')
  await scan('B001001003')
  await opened('binningMain')
  for (const name of THREE) {
    await scan(itemNamed(name).upc)
    await reads(name)
  }
}

/**
 * Of two items in a bin, the first is scanned and moved to another bin. The app can't find out whether the move was
 * made.
 */
const moveFromCount = (openBin: () => Promise<unknown>, moveFirst: () => Promise<unknown>) => ({
  // Both bins hold oats, so a move changes a quantity that is already there. Oats come first in
  // the third bin, because the callers act on the first item that they find. The 999 on hand are
  // far more than the 12 in these two bins.
  before() {
    backEnd.store.bins[2]!.items = binHolding('Rolled Oats Wholegrain', 'Honey')
    backEnd.store.bins[0]!.items = binHolding('Rolled Oats Wholegrain')
    oats().onHandQty = 999
  },
  // The two functions cover what differs between the audit and CAP: opening the bin, and reaching
  // Move Item. The spoiled answers are set up after both, so that the screens on the way there
  // don't use them up.
  async send() {
    await openBin()
    await scan(OATS)
    await reads('Rolled Oats')
    await moveFirst()
    await opened('moveItemBinList')
    // The app can read the quantity before the move, but not afterwards.
    backEnd.spoilNext(Promise.resolve(), 'getItemInformationForBin')
    // These four failures have to follow the entry above, which lets one request through. In the
    // reverse order the app would not know the quantity before the move either.
    for (let look = 0; look < 4; look++) backEnd.spoilNext({ status: 500 }, 'getItemInformationForBin')
    await scan('B001001001')
  },
  screen: 'moveItemBinList' as const,
  operation: 'binItem',
  isAwaited: true,
  hint: 'Rolled Oats Wholegrain into 001/001/001: this may have been recorded. Check before you do it again: 001/001/001',
  has: held,
})

/** Starts the app again. It knows only what the device has stored. */
async function restart() {
  // The screen changes first and the clearing follows, so that nothing read during the change
  // remains.
  await screens.go('landingPage', {}, { unasked: true, reload: true })
  fromDevice.clear()
}

const openAudit = async () => {
  await open('auditingDepts')
  await scan('B001001003')
  await opened('auditingMain')
}

/**
 * The bin can be chosen, as a case of a move that was cut off opens the source or the target.
 */
const openCap = async (bin = 'B001001003') => {
  await open('backroomToolStart')
  await scan(bin)
  await opened('backroomToolMain')
  await reads('Scan')
}

/**
 * The bin holds 24, the associate counts 24 and picks 6, so 18 have to remain. The two numbers go
 * into different fields: one beside the item, the other in the dialog. The cases that spread this
 * add their own `goOn` and `reads`.
 */
const pickFromAudit = {
  before: () => putOats(24, 2),
  async send() {
    await openAudit()
    await scan(OATS)
    await enter('24', '.quantity')
    await tap('Pick Item')
    await enter('6', '.dialog')
    await answer('Pick')
  },
  screen: 'auditingMain' as const,
  operation: 'workUserPick',
  hint: '6 Rolled Oats Wholegrain out of 001/001/003: this may have been recorded',
  has: heldOats,
  is: [undefined, undefined, 18],
}

export default [
  {
    job: 'Binning: Move Item, back, Finalize',
    // The first bin starts with 4 oats and receives 12, which makes 16. If Finalize sent the items
    // again, they would appear in the third bin or bring the first one to 28.
    before: () => putOats(4, 0),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    hint: '12 Rolled Oats Wholegrain into 001/001/001: this may have been recorded',
    // Finalize would put the same items into the bin that binning began with. The app has to find
    // out first that they are in the other bin already.
    async goOn() {
      await screens.back()
      await tap('Finalize')
      await reads('into 001/001/001: this was recorded. It was not recorded again.')
      await answer('OK')
    },
    reads: 'Scan/Enter Bin #',
    has: heldOats,
    is: [16, undefined, undefined],
  },
  {
    job: 'Binning: Move Item, another bin is scanned',
    before: () => putOats(4, 0, 1),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    // Another bin doesn't repeat the move, it would be a second one. The app finds that the first
    // was recorded and drops this one, so the second bin keeps its 4 instead of getting 16.
    goOn: () => scan('B001001002'),
    reads: 'into 001/001/001: this was recorded. This move was not made.',
    has: heldOats,
    is: [16, 4, undefined],
  },
  {
    job: 'Binning: Finalize, a smaller count, Finalize',
    // The first bin holds 4 throughout. With a shelf capacity of 0 there is no room on the shelf
    // for the oats.
    before() {
      putOats(4, 0)
      oats().shelfCapacityQty = 0
    },
    async send() {
      await startBinning()
      await enter('36', '.quantity')
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    // The count changes from 36 to 24 after the first request. The 36 are in the bin, so the 24
    // must neither be added, which would make 60, nor replace them.
    async goOn() {
      await enter('24', '.quantity')
      await tap('Finalize')
    },
    reads:
      '36 Rolled Oats Wholegrain into 001/001/003: this was recorded. It was not recorded again. CAP the bin',
    has: heldOats,
    is: [4, undefined, 36],
  },
  {
    job: 'Binning: Finalize, while a colleague picks from the bin',
    before: () => putOats(10, 0, 2),
    async send() {
      await startBinning()
      await enter('4', '.quantity')
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    hint: 'Check before you do it again: 001/001/003',
    // The bin goes from 10 to 14 with the associate's 4 and then to 8. As 8 is neither 10 nor 14,
    // the app can't conclude anything from the quantity and has to ask.
    colleague: () => changeOats(2, -6),
    async goOn() {
      await tap('Finalize')
      await reads('it was 10 and should be 14 with your change, but it is 8 now')
      await answer('It is recorded')
    },
    reads: 'Scan/Enter Bin #',
    has: heldOats,
    is: [10, undefined, 8],
  },
  {
    job: 'Binning: Finalize, the app restarts, the same items again',
    // The bin has to be empty, since `has` lists whatever it holds. No shelf has room at first, so
    // the three items go into the bin.
    before() {
      backEnd.store.bins[2]!.items = []
      for (const name of THREE) itemNamed(name).shelfCapacityQty = 0
    },
    async send() {
      await binThree()
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    hint: '3 Items into 001/001/003: this may have been recorded',
    // After the restart the app can know of the doubt only from what the device has stored. The
    // same three items are then scanned again as if nothing had happened.
    async goOn() {
      await restart()
      // There is room on the shelves now. The app must not offer to pick items that are in the bin already.
      for (const name of THREE) itemNamed(name).shelfCapacityQty = 999
      await open('binningEnterBin')
      await scan('B001001003')
      await opened('binningMain')
      for (const name of THREE) {
        await scan(itemNamed(name).upc)
        await reads('into 001/001/003: this was recorded. This scan does not count.')
        // The answer returns the text that names the item, so the message has to come for each
        // item and not once for the bin.
        expect(await answer('OK')).toBe(name)
      }
    },
    reads: '0 Scan to add items',
    // A second recording would double these to 24, 12 and 24.
    has: () => held().map(([, quantity]) => quantity),
    is: [12, 6, 12],
  },
  {
    job: 'Bin audit: the first of two items is moved, Finalize',
    ...moveFromCount(openAudit, async () => {
      // `querySelector` returns the first match, and that is the row of the oats.
      await tap('More', document.querySelector('.swipe-row .actions')!)
      await tap('Move Item')
    }),
    // Honey was not scanned, so finalizing could lose it. The app tells of the recorded move
    // first, and Honey has to stay in the third bin with its 6.
    async goOn() {
      await screens.back()
      await tap('Finalize')
      await answer('Yes')
      await reads('into 001/001/001: this was recorded')
      await answer('OK')
    },
    reads: 'Dump Bin',
    is: [['07092012022', 6]],
  },
  {
    job: 'CAP: the first of two items is moved, Finalize',
    ...moveFromCount(openCap, async () => {
      await tap('More', document.querySelector('.bin-item')!)
      await tap('Move Item')
    }),
    // The same check as for the audit, except that CAP asks no question between Finalize Bin and
    // the message.
    async goOn() {
      await screens.back()
      await tap('Finalize Bin')
      await reads('into 001/001/001: this was recorded')
      await answer('OK')
    },
    reads: 'Dump Bin',
    is: [['07092012022', 6]],
  },
  ...['B001001003', 'B001001001'].map((bin) => ({
    job: `CAP: Move Item, the app ends before the item is in the other bin, CAP of ${bin}`,
    ...moveFromCount(openCap, async () => {
      // A move takes the item out of one bin and then puts it into the other. The operation is
      // replaced with the first of these steps, so the app ends with the oats in neither bin.
      await tap('More', document.querySelector('.bin-item')!)
      await tap('Move Item')
    }),
    operation: 'removeItemFromBin',
    hint: '6 Rolled Oats Wholegrain out of 001/001/003: this may have been recorded',
    // The source and the target are tried in turn, since the associate may open either one after
    // the restart. The message has to name the 6 oats and where they were to go, as they would
    // otherwise be missing unnoticed.
    async goOn() {
      await restart()
      await openCap(bin)
    },
    reads: '6 Rolled Oats Wholegrain: this was to go into 001/001/001, but the move was cut off',
    is: [['07092012022', 6]],
  })),
  {
    job: 'Binning: Finalize, while a colleague picks from the bin, the same item for another bin',
    before() {
      putOats(10, 0, 2)
      oats().shelfCapacityQty = 0
    },
    async send() {
      await startBinning()
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    // Makes 10 into 4 beyond the associate's change, so the app can't tell from the quantity
    // whether its own request arrived.
    colleague: () => changeOats(2, -6),
    // The same item goes into another bin. The doubt belongs to the item and its bin together, so
    // it must not interfere here.
    async goOn() {
      await tap('Cancel')
      await answer('Yes')
      await opened('binningEnterBin')
      await scan('B001001002')
      await opened('binningMain')
      await scan(OATS)
    },
    // The doubt about the first bin causes no question.
    reads: /001\/001\/0021 ?Rolled Oats/,
    // Looks at the page instead of the store: no dialog may be open. The 1 after the bin number in
    // `reads` is the count of scanned items, whose text follows without a space.
    has: () => document.querySelectorAll('.dialog').length,
    is: 0,
  },
  {
    job: 'Binning: pallets, back, another screen',
    store: { division: '18' },
    async send() {
      await open('start-binning')
      await tap('Multiple')
      await scan('880001')
      await reads('880001')
      await tap('Next')
      await opened('select-pallet')
      await scan(backEnd.store.sections[0]!.id)
    },
    screen: 'select-pallet',
    operation: 'binPallet',
    hint: 'Pallet ID 880001 into A92-1: this may have been recorded. It does no harm to do it again.',
    // The last call isn't awaited, because leaving brings up a question and the case ends while it
    // is still open. Waiting for the new screen would hold up the test.
    async goOn() {
      await screens.back()
      await opened('start-binning')
      void screens.go('landingPage')
    },
    reads: /BinPallet ID 880001 into A92-1: this may have been recorded. Would you like to Bin the pallets\?/,
    // Compares the pallet's section with the one that was scanned. Binning it there a second time
    // changes nothing, which is why the hint allows it.
    has: () =>
      backEnd.store.pallets.find(({ id }) => id === '880001')!.sectionId === backEnd.store.sections[0]!.id,
    is: true,
  },
  {
    job: 'Bin audit: Finalize',
    async send() {
      await openAudit()
      await scan(OATS)
      await reads('Rolled Oats')
      await tap('Finalize')
      await answer('Yes')
    },
    screen: 'auditingMain',
    operation: 'finalizeAudit',
    reads: '001/001/003: this may have been recorded. It does no harm to do it again.',
    has: held,
    is: [[OATS, 12]],
  },
  {
    job: 'Bin audit: Pick Item, Finalize',
    ...pickFromAudit,
    // The quantity that is left is unknown, so the item has to be counted again.
    goOn: () => tap('Finalize'),
    reads: 'Please enter a quantity greater than zero',
  },
  {
    job: 'Bin audit: Pick Item, the item is counted anew, Pick Item',
    ...pickFromAudit,
    // The associate counts the 18 that are left, then taps Pick Item again. The app must report
    // the first pick instead of taking another 6, which would leave 12.
    async goOn() {
      await enter('18', '.quantity')
      await tap('Pick Item')
    },
    reads: '6 Rolled Oats Wholegrain out of 001/001/003: this was recorded.',
  },
  {
    job: 'Item: a bin is tapped and picked from, while a colleague fills it',
    before: () => putOats(24, 0),
    async send() {
      await lookUpOats()
      await tap('001/001/001')
      await answer('PICK')
    },
    screen: 'item-lookup',
    operation: 'workUserPick',
    hint: '12 Rolled Oats Wholegrain out of 001/001/001: this may have been recorded',
    // The pick brings 24 down to 12, and the colleague's 5 make it 17, which is neither of the two
    // numbers that the app could explain.
    colleague: () => changeOats(0, 5),
    async goOn() {
      await tap('001/001/001')
      await reads('it was 24 and should be 12 with your change, but it is 17 now')
      await answer('It is recorded')
    },
    reads: 'out of 001/001/001: this was recorded.',
    has: heldOats,
    is: [17, undefined, undefined],
  },
  {
    job: 'Picks of a bin: a pick, while a colleague picks the same',
    // `putOats` comes first because the assignment after it replaces the bin's items. The 24 stay
    // the same, but 12 of them are now to be picked.
    before() {
      putOats(24, 0)
      backEnd.store.bins[0]!.items = [{ upc: OATS, quantity: 24, pickQuantity: 12 }]
    },
    async send() {
      await open('pickingDepts')
      await scan('B001001001')
      await opened('pickingMainKorvo')
      await reads('Rolled Oats')
      await scan(OATS)
      await enter('2', '.dialog')
      await answer('Pick')
    },
    screen: 'pickingMainKorvo',
    operation: 'finalizePick',
    hint: '2 Rolled Oats Wholegrain out of 001/001/001: this may have been recorded',
    // Lowers what is still to be picked, not what the bin holds. The question therefore speaks of
    // 12, 10 and 6, while the bin has 24 - 2 = 22.
    colleague: () => void (backEnd.store.bins[0]!.items[0]!.pickQuantity -= 4),
    async goOn() {
      await scan(OATS)
      await reads('it was 12 and should be 10 with your change, but it is 6 now')
      await answer('It is recorded')
    },
    reads: 'out of 001/001/001: this was recorded.',
    has: heldOats,
    is: [22, undefined, undefined],
  },
  {
    job: 'Bin list: Delete Bin, Delete Bin',
    before: () => putOats(4, 0, 1),
    async send() {
      await startBinning()
      await tap('Move Item')
      await opened('moveItemBinList')
      await tap('More')
      await tap('Delete Bin')
      await answer('DELETE')
    },
    screen: 'moveItemBinList',
    operation: 'ALDeleteBin',
    hint: 'Delete Bin 001/001/001: this may have been recorded. It does no harm to do it again.',
    // Goes through the menu again for the same bin. It is gone already, and the app has to take
    // that as success.
    async goOn() {
      await tap('More')
      await tap('Delete Bin')
      await answer('DELETE')
    },
    reads: 'Bin 001/001/001 has been successfully deleted',
    // The deleted bin leaves the list, so the second one moves up to the first place. If the
    // repetition had deleted another bin, 002 would be gone too.
    has: () => backEnd.store.bins[0]!.slot,
    is: '002',
  },
  {
    job: 'Fresh truck: Stock, the case is scanned again',
    // The shelf lacks 5 and a case holds 12, so 5 go onto the shelf and 7 remain.
    before() {
      $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
      Object.assign(itemNamed('Butter Salted'), {
        casePackQty: 12,
        onHandQty: itemNamed('Butter Salted').shelfCapacityQty - 5,
      })
    },
    async send() {
      await open('backroomToolStart')
      await scan(itemNamed('Butter Salted').upc)
      await answer('OK')
    },
    screen: 'backroomFreshMain',
    operation: 'stockNewFreight',
    hint: '5 Butter Salted: this may have been recorded. You will be asked before it is sent again.',
    // Begins with the 7 left over from the first case. Scanning that case again adds nothing, and
    // the other case adds its 12, which makes 19.
    async goOn() {
      await reads('Total Count (ea)7Finish')
      // The first of these scans is the same case, whose rest is already in the list. The second is another case.
      for (const scans of [3, 4]) {
        await scan(itemNamed('Butter Salted').upc)
        // Waits for the request of one scan before the next scan follows, so that the app handles
        // them one after the other.
        await vi.waitFor(() => expect(backEnd.sent('processNewFreight')).toHaveLength(scans))
      }
    },
    reads: 'Total Count (ea)19Finish',
    // 0 means that the shelf was filled exactly. Stocking the 5 twice would give 5.
    has: () => itemNamed('Butter Salted').onHandQty - itemNamed('Butter Salted').shelfCapacityQty,
    is: 0,
  },
] satisfies Unanswered[]
