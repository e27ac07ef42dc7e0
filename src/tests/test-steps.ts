import { expect, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { backEnd, edit, open, opened, reads, tap } from './test-kit'

/** Steps and items that several tests share. */

export const OATS = '01234567890'
export const itemNamed = (name: string) =>
  backEnd.store.items.find(({ description }) => description === name)!
export const oats = () => itemNamed('Rolled Oats Wholegrain')

/** Links a printer, and chooses a label for new prices. */
export function linkPrinter() {
  const priceLabels = { 'Regular Retail': { code: '1', description: 'SHELF LABEL' } }
  $printerSetup.setCurrentSettings({ printer: '00A0F8123456', priceLabels })
}

/** Scans a barcode. Waits a moment first, because a real scan never arrives in the same tick as the tap before it. */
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

/** Replaces the text of the first visible field. */
export async function enter(typed: string, within?: string) {
  const one = await field(within)
  await edit(one, typed, 0, one.value.length)
}

/** Chooses an entry of the screen's menu. */
export async function chooseEntry(entry: string) {
  await tap('More')
  await tap(entry)
}

/** Puts this quantity of oats into the bins at these places of the store's list, and removes them from all others. */
export function putOats(quantity: number, ...places: number[]) {
  for (const bin of backEnd.store.bins) bin.items = bin.items.filter(({ upc }) => upc !== OATS)
  for (const place of places) backEnd.store.bins[place]!.items.push({ upc: OATS, quantity, pickQuantity: 0 })
}

/** The quantities of oats in the first three bins. */
export const heldOats = () =>
  backEnd.store.bins.slice(0, 3).map(({ items }) => items.find(({ upc }) => upc === OATS)?.quantity)

/** Scans oats into the third bin. */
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
