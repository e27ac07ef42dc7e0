import type { Store } from '../store.ts'
import type { SalesFloorPlace } from './item.ts'
import { locationNumber } from './places.ts'

/** A zone, an aisle or a section. An absent name matches all. */
export interface PlaceNames {
  zone: string
  aisle?: string
  section?: string
}

export const isWithin =
  ({ zone, aisle, section }: PlaceNames) =>
  (at: PlaceNames) =>
    at.zone === zone && (!aisle || at.aisle === aisle) && (!section || at.section === section)

/** Tells whether the item's place is a feature display or an end cap, which it has beside its usual place. */
export const isFeature = (relationshipType?: string) => ['12', '13'].includes(relationshipType ?? '')

/** The names of the place with this id on its label. */
export const placeOf = ({ zones, aisles, sections }: Store, id: string): PlaceNames | undefined =>
  [...zones, ...aisles, ...sections].find((place) => place.id === id)

export function newId({ zones, aisles, sections }: Store) {
  return String(1 + Math.max(...[...zones, ...aisles, ...sections].map(({ id }) => Number(id))))
}

export function addSections(store: Store, { zone, aisle }: { zone: string; aisle: string }, count: number) {
  const numbers = store.sections.filter(isWithin({ zone, aisle })).map(({ section }) => Number(section))
  const last = Math.max(0, ...numbers)
  for (let number = last + 1; number <= last + count; number++) {
    const id = newId(store)
    store.sections.push({ id, sgln: locationNumber(Number(id)), zone, aisle, section: String(number) })
  }
}

/** Removes a place with everything that belongs to it. */
export function removePlace(store: Store, names: PlaceNames) {
  const stays = (at: PlaceNames) => !isWithin(names)(at)
  clearPlace(store, names, () => true)
  clearPallets(store, names)
  if (!names.aisle) store.zones = store.zones.filter(stays)
  if (!names.section) store.aisles = store.aisles.filter(stays)
  store.sections = store.sections.filter(stays)
}

/** Removes items from a place and returns their number. */
export function clearPlace(store: Store, names: PlaceNames, isMeant: (at: SalesFloorPlace) => boolean) {
  let cleared = 0
  for (const item of store.items) {
    const kept = item.salesFloor.filter((at) => !isWithin(names)(at) || !isMeant(at))
    cleared += item.salesFloor.length - kept.length
    item.salesFloor = kept
  }
  return cleared
}

export function clearPallets({ pallets, sections }: Store, names: PlaceNames) {
  const here = sections.filter(isWithin(names)).map(({ id }) => id)
  const cleared = pallets.filter(({ sectionId }) => sectionId && here.includes(sectionId))
  for (const pallet of cleared) delete pallet.sectionId
  return cleared.length
}

export function renameZone(store: Store, former: string, zone: string) {
  const places = [
    ...store.zones,
    ...store.aisles,
    ...store.sections,
    ...store.items.flatMap((item) => item.salesFloor),
  ]
  for (const place of places) if (place.zone === former) place.zone = zone
}
