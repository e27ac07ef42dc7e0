/*
 * Holds scenarios in which a pallet changes in the store while an associate edits, counts, places
 * or combines it. `placePallet` resets the store to one known pallet, the opening helpers bring a
 * screen to the point before sending, and the `colleague` step then alters the store directly.
 * Most results are quantities read by `held`, in the order oats, honey. Two scenarios differ:
 * there the other change is the associate's own, whose reply was lost.
 */
import { expect } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { answer, backEnd, edit, front, open, opened, reads, tap } from '../test-kit'
import { enter, itemNamed, OATS, scan } from '../test-steps'
import type { ManagePalletController } from '../../features/ORU_Manage_Pallet/manage-pallet/manage-pallet.controller'
import type { Colleagues } from './colleagues'

const OLD_DATE = '2027-06-30T12:00:00.000Z'
const NEW_DATE = '2028-02-28T12:00:00.000Z'

/** Puts five oats and four of honey onto the pallet 123, and removes all other pallets. */
function placePallet() {
  // The index sets the quantity: 5 - 0 gives five oats, 5 - 1 gives four of honey. Tests rely on
  // this order, as `setOats` writes to item 0.
  const items = [OATS, itemNamed('Honey').upc].map((upc, place) => ({
    upc,
    quantity: 5 - place,
    pickQuantity: 0,
  }))
  backEnd.store.pallets = [
    { id: '123', createDate: '2026-12-30T12:00:00.000Z', expirationDate: OLD_DATE, items },
  ]
}

/**
 * Looks the pallet up at each call, because scenarios replace the array of pallets or its items.
 * It is the first pallet, whatever its id, and the `!` means that one has to exist.
 */
const pallet = () => backEnd.store.pallets[0]!
const held = () => pallet().items.map(({ quantity }) => quantity)
const setOats = (quantity: number) => (pallet().items[0]!.quantity = quantity)

async function openPallet() {
  await open('managePalletSearch')
  await scan('123')
  await opened('managePallet', { palletId: '123' })
  await reads('Rolled Oats')
}

/**
 * Starts the audit and types 7 for the oats, but does not finalize. The store thus still has 5 and
 * 4, plus an open audit that the `colleague` steps can remove or take over.
 */
async function countPallet() {
  await open('managePalletSearch')
  await $commonAisleServices.startPalletAudit('123')
  await reads('Rolled Oats')
  await enter('7', '.quantity')
}

async function finalize() {
  await tap('Finalize')
  await answer('Yes')
}

/** The store makes this change, but its reply is lost. */
async function goesUnheard(operation: string, change: () => Promise<unknown>) {
  // Has to come before the change, since it applies to the next call of this operation.
  backEnd.spoilNext('unheard', operation)
  await change()
  await reads('this may have been recorded')
}

/** Scans two more pallets, which are to be combined with the first one. */
async function startCombining() {
  // The deep copy gives every pallet items of its own; with shared items, a change to one quantity
  // would show up in all three. The order in the store becomes 123, 456, 789, on which the later
  // `splice` calls depend.
  for (const id of ['456', '789']) backEnd.store.pallets.push({ ...structuredClone(pallet()), id })
  await openPallet()
  await tap('More')
  await tap('Combine Pallets')
  await opened('combinePallet')
  for (const id of ['456', '789']) {
    await scan(id)
    // Waits until the scanned pallet is listed before the next one is scanned.
    await reads(`Pallet ID ${id}`)
  }
}

/**
 * Spread into the scenarios below, so that each starts in division 18 with a freshly placed
 * pallet.
 */
const inClub = { store: { division: '18' }, before: placePallet }

export default [
  ...[
    {
      job: "Manage Pallet: a save whose reply was lost isn't mistaken for a colleague's change",
      async prepare() {
        await openPallet()
        // Sets the date on the controller instead of typing it, so the lost save carries a new
        // date as well as a new quantity.
        front<typeof ManagePalletController>('managePallet').pallet.items.expDate = new Date(NEW_DATE)
        await enter('7', '.quantity')
        await goesUnheard('ALUpdatePalletUPCQuantities', () => tap('Save'))
      },
      send: () => tap('Save'),
    },
    {
      job: 'Pallet Count: a count whose reply was lost isn’t mistaken for a colleague’s change',
      async prepare() {
        await countPallet()
        await goesUnheard('finalizePalletAudit', finalize)
      },
      send: finalize,
    },
  ].map(({ job, prepare, send }) => ({
    ...inClub,
    job,
    prepare,
    // Nobody else changes anything here. The check proves that the unheard save did reach the
    // store, which holds 7 while the associate got no confirmation.
    colleague: () => expect(held()).toEqual([7, 4]),
    async send() {
      // Enters the quantity that the screen showed at first.
      await enter('5', '.quantity')
      await send()
    },
    reads: 'Scan/Enter Pallet',
    has: held,
    is: [5, 4],
  })),
  {
    ...inClub,
    job: 'Pallet Count: a newer count is shown before an older one replaces it',
    prepare: countPallet,
    // Mimics a colleague's finished count: the quantity becomes 9 and the audit is gone. Without
    // the second step the pallet would still look as if it were being counted.
    colleague() {
      setOats(9)
      backEnd.store.palletAudits = []
    },
    send: finalize,
    reads: /Rolled Oats.*: 9/,
    async goOn() {
      await answer('OK')
      // Showing the newer count must not write anything yet. Only the second `finalize` replaces 9
      // with the 7 typed in `prepare`.
      expect(held()).toEqual([9, 4])
      await finalize()
      await opened('managePalletSearch')
    },
    has: () => [held(), backEnd.store.palletAudits],
    is: [[7, 4], []],
  },
  {
    ...inClub,
    job: 'Pallet Count: a newer count is shown, even if it has not changed the quantities',
    prepare: countPallet,
    // Only the audit ends; the quantities stay 5 and 4. Comparing quantities alone could not
    // reveal this count.
    colleague: () => (backEnd.store.palletAudits = []),
    async send() {
      // The first attempt ends in an error, and the second brings up the notice. The typed 7 is
      // never stored, so 5 and 4 remain.
      await finalize()
      await reads('An error occured while trying to finalize pallet audit')
      await answer('OK')
      await finalize()
    },
    reads: /Rolled Oats.*: 5/,
    has: held,
    is: [5, 4],
  },
  {
    ...inClub,
    job: 'Pallet Count: a count that was taken over and given back does not keep the pallet locked',
    prepare: countPallet,
    // Changes the existing audit in place, so it now belongs to another user and has another start
    // time.
    colleague: () => Object.assign(backEnd.store.palletAudits[0]!, { userId: 'bsmith', auditStartTime: '1' }),
    send: finalize,
    reads: 'The audit is in progress by bsmith',
    async goOn() {
      await answer('OK')
      // The audit is given back, but finalizing then fails with status 500. The associate leaves
      // through the back question, and the empty list of audits at the end shows that no lock was
      // left behind.
      backEnd.store.palletAudits = []
      backEnd.spoilNext({ status: 500 }, 'finalizePalletAudit')
      await finalize()
      await answer('OK')
      // Not awaited, because the next line has to answer the question that leaving brings up.
      void screens.back()
      await answer('Yes')
      await opened('managePalletSearch')
    },
    has: () => [held(), backEnd.store.palletAudits],
    is: [[5, 4], []],
  },
  {
    ...inClub,
    job: 'Manage Pallet: an item that a colleague has removed doesn’t keep the others from being saved',
    async prepare() {
      await openPallet()
      // The range from 0 to the present length covers the whole old text, so 8 replaces it instead
      // of being added to it.
      for (const field of document.querySelectorAll<HTMLInputElement>('.quantity input'))
        await edit(field, '8', 0, field.value.length)
    },
    // Item 0 is the oats, so only the honey is left in the store.
    colleague: () => (pallet().items = pallet().items.slice(1)),
    send: () => tap('Save'),
    reads: /Rolled Oats.*: 0/,
    // The oats are shown with 0 and have to be taken off the screen's pallet before the second
    // save. What remains is the honey with the 8 that was typed, hence a single quantity.
    async goOn() {
      await answer('OK')
      await tap('Remove from Pallet')
      await tap('Save')
      await opened('managePalletSearch')
    },
    has: held,
    is: [8],
  },
  {
    ...inClub,
    job: 'Manage Pallet: nothing is left to save if a colleague has removed the same item',
    async prepare() {
      await openPallet()
      // Removes the oats on the screen only; the store learns of it through Save. The colleague
      // removes them there first, so both want the same result and the honey keeps its 4.
      await tap('Remove from Pallet')
    },
    colleague: () => (pallet().items = pallet().items.slice(1)),
    send: () => tap('Save'),
    reads: /Rolled Oats.*: 0/,
    async goOn() {
      await answer('OK')
      await opened('managePalletSearch')
    },
    has: held,
    is: [4],
  },
  {
    ...inClub,
    job: 'Manage Pallet: a quantity does not undo the date that a colleague has entered',
    async prepare() {
      await openPallet()
      await enter('7', '.quantity')
    },
    colleague: () => (pallet().expirationDate = NEW_DATE),
    send: () => tap('Save'),
    reads: 'Scan/Enter Pallet',
    // Checks both values together: the associate's 7 has to arrive without bringing back the old
    // date that the screen had loaded.
    has: () => [held(), pallet().expirationDate],
    is: [[7, 4], NEW_DATE],
  },
  {
    ...inClub,
    job: 'Pallet Count: a count does not undo the date that a colleague has entered',
    prepare: countPallet,
    // The count was started while the pallet still had the old date, so finalizing it could write
    // that date back.
    colleague: () => (pallet().expirationDate = NEW_DATE),
    send: finalize,
    reads: 'Pallet counted. Select the next one.',
    has: () => [held(), pallet().expirationDate],
    is: [[7, 4], NEW_DATE],
  },
  {
    ...inClub,
    job: 'Manage Pallet: a date that a colleague has entered is shown before another one replaces it',
    async prepare() {
      await openPallet()
      // Months count from 0, so this is 31 January 2029. It differs from both the old date and the
      // colleague's, which makes it a true conflict.
      front<typeof ManagePalletController>('managePallet').pallet.items.expDate = new Date(2029, 0, 31)
    },
    colleague: () => (pallet().expirationDate = NEW_DATE),
    send: () => tap('Save'),
    reads: 'Expires: 02/28/28',
    // There is no further step after the notice, so the colleague's date has to be in the store
    // still.
    has: () => pallet().expirationDate,
    is: NEW_DATE,
  },
  {
    ...inClub,
    job: 'Pallet Count: a pallet that a colleague has put elsewhere stays there',
    async prepare() {
      const { sgln, id } = backEnd.store.sections[0]!
      // Gives the pallet a place before the list of that section is opened; otherwise it would not
      // be listed there.
      pallet().sectionId = id
      await open('palletAuditCategory')
      await open('palletCountPallets', { sgln, allDepts: true })
      await reads('ID 123')
      await tap('Not in Bin')
    },
    colleague: () => (pallet().sectionId = backEnd.store.sections[1]!.id),
    // The question whether to remove the pallet is already open when the colleague moves it.
    // Confirming must not clear the new section.
    send: () => answer('Remove'),
    reads: 'A colleague has worked here, too',
    has: () => pallet().sectionId === backEnd.store.sections[1]!.id,
    is: true,
  },
  {
    ...inClub,
    job: 'Manage Pallet: a pallet that a colleague has combined with another one can’t be saved',
    async prepare() {
      await openPallet()
      await enter('7', '.quantity')
    },
    colleague: () => (backEnd.store.pallets = []),
    send: () => tap('Save'),
    reads: /123.*not found/i,
    // An empty list means that the save was not even requested, so the vanished pallet is noticed
    // beforehand.
    has: () => backEnd.sent('ALUpdatePalletUPCQuantities'),
    is: [],
  },
  {
    ...inClub,
    job: 'Combine Pallets: a pallet that a colleague has emptied doesn’t keep the others from being combined',
    prepare: startCombining,
    // Index 1 is pallet 456. After the notice, 123 and 789 are still combined: 5 + 5 gives the
    // expected 10 oats.
    colleague: () => backEnd.store.pallets.splice(1, 1),
    send: () => tap('DONE'),
    reads: /A colleague has worked here, too ?Pallet ID 456/,
    async goOn() {
      await answer('OK')
      await tap('DONE')
      await opened('managePallet')
    },
    has: () => backEnd.store.pallets.map(({ id, items }) => [id, items[0]!.quantity]),
    is: [['123', 10]],
  },
  {
    ...inClub,
    job: 'Combine Pallets: a colleague has combined the pallet that was to hold the others',
    prepare: startCombining,
    // Index 0 is pallet 123, the target itself. Nothing can be combined without it, so the other
    // two have to stay as they are and the associate returns to the search.
    colleague: () => backEnd.store.pallets.splice(0, 1),
    send: () => tap('DONE'),
    reads: /A colleague has worked here, too ?Pallet ID 123/,
    async goOn() {
      await answer('OK')
      await opened('managePalletSearch')
    },
    has: () => backEnd.store.pallets.map(({ id }) => id),
    is: ['456', '789'],
  },
] satisfies Colleagues[]
