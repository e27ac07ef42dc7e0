/*
 * Plays six runs on pallet 123 in which a colleague changes the stored pallet, or the audit that
 * locks it, before the associate saves. Three go through a pallet count, which has an entry in the
 * store's audits while it lasts, and three through plain editing. Each run starts from five oats
 * and four of honey and compares the quantities at the end.
 */
import { expect } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { answer, backEnd, edit, open, opened, reads, tap } from '../test-kit'
import { enter, itemNamed, OATS, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

/** The pallet 123 with five oats and four of honey. */
function placePallet() {
  const items = [OATS, itemNamed('Honey').upc].map((upc, place) => ({
    upc,
    quantity: 5 - place,
    pickQuantity: 0,
  }))
  backEnd.store.pallets = [{ id: '123', createDate: '2026-12-30T12:00:00.000Z', expirationDate: '', items }]
}

/**
 * Read anew at each call, because the steps replace the arrays in the store.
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
 * The audit is started through the service, not by scanning, and then stands in the store's
 * audits, where the colleague's steps change or remove it. The 7 is the new quantity of the oats.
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

const inClub = { store: { division: '18' }, before: placePallet }

export default [
  {
    ...inClub,
    job: 'Pallet Count: a newer count is shown before an older one replaces it',
    prepare: countPallet,
    colleague() {
      setOats(9)
      backEnd.store.palletAudits = []
    },
    send: finalize,
    reads: /Rolled Oats.*: 9/,
    // The first attempt must leave the 9 alone. Only the second, made after the 9 was shown,
    // writes the 7.
    async goOn() {
      await answer('OK')
      expect(held()).toEqual([9, 4])
      await finalize()
      await opened('managePalletSearch')
    },
    has: () => [held(), backEnd.store.palletAudits],
    is: [[7, 4], []],
  },
  {
    ...inClub,
    job: 'Pallet Count: a newer count that found what the store had is shown, too',
    prepare: countPallet,
    // The quantities stay 5 and 4, so the missing audit is the one sign that somebody else has
    // finished a count.
    colleague: () => (backEnd.store.palletAudits = []),
    async send() {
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
    colleague: () => Object.assign(backEnd.store.palletAudits[0]!, { userId: 'bsmith', auditStartTime: '1' }),
    send: finalize,
    reads: 'The audit is in progress by bsmith',
    // The other's audit is gone by now, and the next finalizing is made to fail. Leaving the
    // screen then must end with no audit in the store and the quantities untouched.
    async goOn() {
      await answer('OK')
      backEnd.store.palletAudits = []
      backEnd.spoilNext({ status: 500 }, 'finalizePalletAudit')
      await finalize()
      await answer('OK')
      void screens.back()
      await answer('Yes')
      await opened('managePalletSearch')
    },
    has: () => [held(), backEnd.store.palletAudits],
    is: [[5, 4], []],
  },
  {
    ...inClub,
    job: 'Manage Pallet: an item that a colleague has removed holds up no other',
    async prepare() {
      await openPallet()
      for (const field of document.querySelectorAll<HTMLInputElement>('.quantity input'))
        await edit(field, '8', 0, field.value.length)
    },
    colleague: () => (pallet().items = pallet().items.slice(1)),
    send: () => tap('Save'),
    reads: /Rolled Oats.*: 0/,
    // The store no longer has the oats, so taking them off the screen, too, lets the honey's 8 be
    // saved alone.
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
    job: 'Manage Pallet: what a colleague has removed, too, is done',
    async prepare() {
      await openPallet()
      await tap('Remove from Pallet')
    },
    // Both have taken the oats off, so the honey's 4 remain and no second Save is needed.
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
    colleague: () => (pallet().expirationDate = '2028-02-28T12:00:00.000Z'),
    send: () => tap('Save'),
    reads: 'Quantity',
    // Both changes must survive: the associate's 7 and the colleague's date.
    has: () => [held(), pallet().expirationDate],
    is: [[7, 4], '2028-02-28T12:00:00.000Z'],
  },
] satisfies Colleagues[]
