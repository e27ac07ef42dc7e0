import { expect, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { backEnd, edit, open, opened, reads, tap } from './test-kit'

/** Steps that tables of whole jobs share. */

export const OATS = '01234567890'
export const itemNamed = (name: string) =>
  backEnd.store.items.find(({ description }) => description === name)!
export const oats = () => itemNamed('Rolled Oats Wholegrain')

/** By hand a scan never comes in the same moment as the tap before it. */
export async function scan(label: string) {
  await new Promise((resolve) => setTimeout(resolve))
  broadcast('scanned', label)
}

const field = (within = '.screen') =>
  vi.waitFor(
    () =>
      [...document.querySelectorAll<HTMLInputElement>(`${within} input`)].find(
        (one) => !one.closest('[style*="display: none"]'),
      ) ?? expect.fail('no field'),
  )

/** Types into the first field in sight, in place of what stands there. */
export async function enter(typed: string, within?: string) {
  const one = await field(within)
  await edit(one, typed, 0, one.value.length)
}

/** Chooses an entry of the screen's menu. */
export async function chooseEntry(entry: string) {
  await tap('More')
  await tap(entry)
}

/** So many oats lie in these of the store's bins, and in no other. */
export function putOats(quantity: number, ...places: number[]) {
  for (const bin of backEnd.store.bins) bin.items = bin.items.filter(({ upc }) => upc !== OATS)
  for (const place of places) backEnd.store.bins[place]!.items.push({ upc: OATS, quantity, pickQuantity: 0 })
}

/** How many oats lie in the first three bins. */
export const heldOats = () =>
  backEnd.store.bins.slice(0, 3).map(({ items }) => items.find(({ upc }) => upc === OATS)?.quantity)

/** Oats are scanned into the third bin. */
export async function startBinning() {
  await open('binningEnterBin')
  await scan('B001001003')
  await opened('binningMain')
  await scan(OATS)
  await reads('Rolled Oats')
}

export async function lookUpOats() {
  await open('item-lookup', { upc: OATS })
  await reads('On Hand')
}
