import type { SectionUPCEntry } from '@/back-end/adapters/aisle-location'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { readTogether } from '@/back-end/read-together'
import { user } from '@/core/user'
import { assignedTo } from './section-items'

/** An item with one type of its assignment to a section. A section can have an item with several types. */
export interface TypedItem {
  upc: number
  typeCode: string
  description?: string
}

interface ItemChange extends Change {
  sectionID: string
  item: TypedItem
  /** Whether the section has the item after the change. */
  after: boolean
}

const readItems = readTogether((sectionID) => assignedTo(sectionID, { forApp: true }))

/** The requests that add items to sections or remove them, from any screen. Modulars are not included. */
const itemChanges = changesInDoubt<ItemChange>({
  name: 'sectionItems',
  now: async ({ sectionID, item }) => !(await missingAt(sectionID, [item])).length,
})

/** Returns the items that the section doesn't have now. */
export const missingAt = async <Item extends TypedItem>(sectionID: string, items: Item[]): Promise<Item[]> =>
  missingAmong(await readItems(sectionID), items)

export const missingAmong = <Item extends TypedItem>(assigned: SectionUPCEntry[], items: Item[]): Item[] =>
  items.filter(
    ({ upc, typeCode }) =>
      !assigned.some((one) => Number(one.UPC) === upc && one.relationshipType === typeCode),
  )

/** Each item in a section is a separate change. */
const changesOf = (sectionID: string, items: readonly TypedItem[], isThere: boolean) =>
  items.map(({ upc, typeCode, description = String(upc) }) => ({
    about: `${sectionID} ${upc} ${typeCode}`,
    name: description,
    sectionID,
    item: { upc, typeCode },
    before: !isThere,
    after: isThere,
  }))

export const assignItems = (sectionID: string, items: readonly TypedItem[]) =>
  itemChanges.make(changesOf(sectionID, items, true), () =>
    AisleLocationServicesPublic.ALAssignUPCToSection({
      user: user.getUser(),
      sectionID,
      UPC: items.map(({ upc: UPC, typeCode }) => ({
        UPC,
        relationshipType: { relationshipTypeCode: typeCode },
      })),
    }),
  )

export const takeOffItems = (sectionID: string, items: readonly TypedItem[]) =>
  itemChanges.make(changesOf(sectionID, items, false), () =>
    AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({
      user: user.getUser(),
      sectionID,
      UPC: items.map(({ upc: UPC, typeCode: relationshipType }) => ({ UPC, relationshipType })),
      appName: true,
    }),
  )
