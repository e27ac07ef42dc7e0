import type { Store } from '../store.ts'
import type { Precount } from '../store/inventory.ts'
import { findItem, type Item } from '../store/item.ts'
import { modularId, type Modular } from '../store/modulars.ts'
import type { Bin, Held, Pallet } from '../store/places.ts'
import { Refusal } from '../types.ts'
import { Failure } from './operation.ts'
import type { Fields } from './shape.ts'

/** If the store doesn't have what a request names, this function and those below fail like the real servers. */
export function itemOf({ items }: Store, code: string): Item {
  const item = findItem(items, code)
  if (!item) throw new Failure(404, 'The item is not on file')
  return item
}

export function binAt({ bins }: Store, sgln: string): Bin {
  const bin = bins.find((bin) => bin.sgln === sgln)
  if (!bin) throw new Failure(404, 'There is no such bin')
  return bin
}

export function sectionWith({ sections }: Store, sectionId: string) {
  const section = sections.find(({ id }) => id === sectionId)
  if (!section) throw new Failure(-1, 'There is no such section')
  return section
}

/** The pallets in a bin of a club, whose bins are its sections. */
export function palletsAt({ sections, pallets }: Store, sgln: string): Pallet[] {
  const section = sections.find((section) => section.sgln === sgln)
  if (!section) throw new Failure(404, 'There is no such bin')
  return pallets.filter(({ sectionId }) => sectionId === section.id)
}

export function palletOf(store: Store, id: string, code = 100) {
  const pallet = store.pallets.find((pallet) => pallet.id === id)
  if (!pallet) throw new Failure(code, 'There is no such pallet')
  return pallet
}

/** Finds a pallet by the number on its label, which has leading zeros. */
export const palletLabelled = (store: Store, label: string, code?: number) =>
  palletOf(store, String(Number(label)), code)

/** The items that a request puts on a pallet or counts there. */
export const heldFrom = ({ items }: Store, upcs: Fields[]): Held[] =>
  upcs.map(({ UPC, quantity }) => {
    const item = findItem(items, UPC)
    if (!item) throw new Failure(100, 'There is no such item')
    if (!/^[1-9]\d*$/.test(quantity)) throw new Failure(400, `"${quantity}" is no quantity`)
    return { upc: item.upc, quantity: Number(quantity), pickQuantity: 0 }
  })

export function modularsWith({ modulars }: Store, { Modulars }: Fields): Modular[] {
  return (Modulars as Fields[]).map(({ modularSectionID }) => {
    const modular = modulars.find((one) => modularId(one) === modularSectionID)
    if (!modular) throw new Failure(404, 'There is no such modular')
    return modular
  })
}

export function precountAt(
  { inventory }: Store,
  { fixtureType, location, seqNbr, dept = 0 }: Fields,
): Precount {
  const found = inventory.precounts.find(
    (task) =>
      task.fixtureType === fixtureType &&
      task.location === location &&
      task.seqNbr === Number(seqNbr) &&
      task.departmentId === String(dept) &&
      task.status !== 'DELETED',
  )
  if (!found) throw new Refusal(`There is no such precount at ${location}`)
  return found
}
