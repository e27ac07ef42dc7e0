/*
 * Sets up pallets in the simulated store, sends one change to them through the screens, and
 * compares what is left when the reply is lost. The club picks start from a section that lists
 * 870001, 870002 and 870003, and work on the middle one. Most other cases start from the two
 * pallets of `placePallets`, which must be in the store before a screen loads them. The results
 * are read either from the rows on the screen or from the quantities in the store.
 */
import { broadcast } from '@/core/events'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { takeInHand } from '@/shared/bins/bin-selection'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { OATS, enter, itemNamed, oats, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

/**
 * The overstock audit at the end is the one case that does without this.
 */
const club = { division: '18' }

async function openClubSection() {
  // Counts from the end of the list, so sections added at the end shift the choice. With fewer
  // than six sections, the destructuring throws.
  const { sgln } = backEnd.store.sections.at(-6)!
  // The bin is taken in hand before the screens open. Its name comes back in the hints as the
  // place to check, and its `sgln` must match the one given to the screen.
  takeInHand({ bin: 'A75-2', sgln })
  await open('pickingDepts')
  await open('pickingMainTallis', { sgln, sensitivityLevel: 3 })
  await reads('ID 870002')
}

/**
 * Reads the page anew on each call, in the order of the rows. The texts keep their prefix, so the
 * expected values are written as 'ID 870001', not '870001'.
 */
const listed = () => [...document.querySelectorAll('.swipe-row b')].map((id) => id.textContent)

/** Makes the pallets 123 (oats) and 456 (honey) the only ones. */
function placePallets() {
  // Each pallet holds a single item, so the quantities start as [[5], [4]].
  const pallet = (id: string, upc: string, quantity: number) => ({
    id,
    createDate: '2026-12-30T12:00:00.000Z',
    expirationDate: '',
    items: [{ upc, quantity, pickQuantity: 0 }],
  })
  // Replaces the whole list, so that comparisons of all quantities don't depend on what the store
  // held before.
  backEnd.store.pallets = [pallet('123', OATS, 5), pallet('456', itemNamed('Honey').upc, 4)]
}

/**
 * One inner list for each pallet, with one number for each of its items. Combining the two pallets
 * gives [[5, 4]], and creating a third with one item gives [[5], [4], [1]].
 */
const held = () => backEnd.store.pallets.map(({ items }) => items.map(({ quantity }) => quantity))

/**
 * Needs `placePallets` to have run, as pallet 123 is found by a scan on the search screen.
 */
async function openPallet() {
  await open('managePalletSearch')
  await scan('123')
  await opened('managePallet', { palletId: '123' })
  await reads('Rolled Oats')
}

async function scanOats(state: 'createPallet' | 'overstockAuditMain') {
  await open(state)
  await scan(OATS)
  await reads('Rolled Oats')
}

/**
 * Confirms with OK, as for a first attempt. The repeat in `goOn` taps Finalize itself, because it
 * has to answer another question.
 */
const finalizeAudit = async () => {
  await tap('Finalize')
  await answer('OK')
}

export default [
  {
    job: 'Club pick: a pallet is scanned',
    store: club,
    async send() {
      await openClubSection()
      await scan('870002')
    },
    screen: 'pickingMainTallis',
    operation: 'finalizePick_AL',
    hint: 'Pallet ID 870002: this may have been recorded. Check before you do it again: A75-2',
    reads: 'ID 870001',
    has: listed,
    is: ['ID 870001', 'ID 870003'],
  },
  {
    job: 'Club pick: a pallet without a pick',
    store: club,
    async send() {
      await openClubSection()
      // The element limits the tap to the bar, since rows may offer the same text.
      await tap('More', document.querySelector('.bar')!)
      await tap('Create and Work Pick')
      await reads('Scan Pallet')
      // The pallet is reported straight to the open dialog by its event, not by `scan`. The dialog
      // must be there first, which is why 'Scan Pallet' is awaited.
      broadcast('scannedModal', '870002')
    },
    screen: 'pickingMainTallis',
    operation: 'workUserPick',
    hint: 'Pallet ID 870002: this may have been recorded. Check before you do it again: Manage Pallet',
    reads: 'ID 870001',
    has: listed,
    is: ['ID 870001', 'ID 870003'],
  },
  {
    job: 'Club pick: Pallet not in Bin',
    store: club,
    async send() {
      await openClubSection()
      // The rows are collected after the section has loaded. Choosing by the ID finds the right
      // row whatever its position.
      const rows = [...document.querySelectorAll('.swipe-row')]
      await tap(
        'Pallet not in Bin',
        rows.find(({ textContent }) => textContent!.includes('870002')),
      )
    },
    screen: 'pickingMainTallis',
    operation: 'removePalletFromBin',
    hint: 'Pallet ID 870002: this may have been recorded. Check before you do it again: A75-2',
    reads: 'ID 870001',
    has: listed,
    is: ['ID 870001', 'ID 870003'],
  },
  {
    job: 'Pallet Count: Finalize, Finalize',
    store: club,
    before: placePallets,
    async send() {
      await open('managePalletSearch')
      // Starts the audit through the service instead of a tap. The 7 entered next replaces the 5
      // of pallet 123, and pallet 456 keeps its 4.
      await $commonAisleServices.startPalletAudit('123')
      await reads('Rolled Oats')
      await enter('7', '.quantity')
      await tap('Finalize')
      await answer('Yes')
    },
    screen: 'managePallet',
    operation: 'finalizePalletAudit',
    isAwaited: true,
    hint: 'Pallet ID 123: this may have been recorded. It does no harm to do it again.',
    reads: 'Finalize',
    has: held,
    is: [[7], [4]],
  },
  {
    job: 'Pallet Count: Not in Bin',
    store: club,
    before: placePallets,
    async send() {
      const { sgln, id } = backEnd.store.sections[0]!
      // Puts both pallets into the section that is opened below. Removing the first must leave
      // exactly 456 in the list.
      for (const pallet of backEnd.store.pallets) pallet.sectionId = id
      takeInHand({ bin: 'A1-1', sgln })
      await open('palletAuditCategory')
      await open('palletCountPallets', { sgln, allDepts: true })
      await reads('ID 123')
      // `querySelector` returns the first row, which is pallet 123 here.
      await tap('Not in Bin', document.querySelector('.swipe-row')!)
      await answer('Remove')
    },
    screen: 'palletCountPallets',
    operation: 'ALRemovePalletFromSection',
    isAwaited: true,
    hint: 'Pallet ID 123: this may have been recorded. Check before you do it again: A1-1',
    reads: 'ID 456',
    has: listed,
    is: ['ID 456'],
  },
  {
    job: 'Manage Pallet: a quantity, Save',
    store: club,
    before: placePallets,
    async send() {
      await openPallet()
      // The request sets the quantity to 7 and doesn't add to it, so sending it twice would still
      // give [[7], [4]].
      await enter('7', '.quantity')
      await tap('Save')
    },
    screen: 'managePallet',
    operation: 'ALUpdatePalletUPCQuantities',
    isAwaited: true,
    hint: 'Pallet ID 123: this may have been recorded. It does no harm to do it again.',
    reads: 'Save',
    has: held,
    is: [[7], [4]],
  },
  {
    job: 'Manage Pallet: pallets are combined',
    store: club,
    before: placePallets,
    async send() {
      await openPallet()
      await tap('More')
      await tap('Combine Pallets')
      await opened('combinePallet')
      // Pallet 123 is already open, so 456 is the one that gets merged. Oats and honey stay
      // separate items, hence [[5, 4]] and not [[9]].
      await scan('456')
      await reads('Pallet ID 456')
      await tap('DONE')
    },
    screen: 'combinePallet',
    operation: 'ALCombinePallets',
    isAwaited: true,
    reads: 'Pallets combined successfully',
    has: held,
    is: [[5, 4]],
  },
  {
    job: 'Create Pallet, Create',
    store: club,
    before: placePallets,
    async send() {
      await scanOats('createPallet')
      await tap('Create')
    },
    screen: 'createPallet',
    operation: 'ALCreateAssignPallets',
    isAwaited: true,
    hint: 'Pallet: 1 Rolled Oats Wholegrain: this may have been recorded. You will be asked before it is sent again.',
    // The second Create asks first. The answer counts the pallet as made, so there are three
    // pallets and not four.
    async goOn() {
      await tap('Create')
      await answer('It is recorded')
    },
    reads: 'Successfully created Pallet',
    has: held,
    is: [[5], [4], [1]],
  },
  {
    job: 'Overstock Audit: Finalize, Finalize',
    // Empties the earlier results, so that a length of 1 can come only from this audit.
    before() {
      backEnd.store.overstockResults = []
      Object.assign(oats(), { onHandQty: 100, backroomQty: 100, shelfCapacityQty: 100 })
    },
    async send() {
      await scanOats('overstockAuditMain')
      await finalizeAudit()
    },
    screen: 'overstockAuditMain',
    operation: 'finalizeOverstockAudit',
    hint: 'You will be asked before it is sent again.',
    // Goes through Finalize again, and the answer ends the audit without a second result.
    async goOn() {
      await tap('Finalize')
      await answer('It is recorded')
    },
    reads: 'Overstock Audit Finalized',
    has: () => backEnd.store.overstockResults.length,
    is: 1,
  },
] satisfies Unanswered[]
