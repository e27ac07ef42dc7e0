import type { SectionUPCEntry } from '@/back-end/adapters/aisle-location'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { readTogether } from '@/back-end/read-together'
import { user } from '@/core/user'
import { assignedTo } from './section-items'

/** An item, in one of the ways in which it can belong to a section. */
export interface TypedItem {
  upc: number
  typeCode: string
  description?: string
}

interface ItemChange extends Change {
  sectionID: string
  item: TypedItem
  /** Whether the section has it from then on. */
  after: boolean
}

const readItems = readTogether((sectionID) => assignedTo(sectionID, { forApp: true }))

/** What sections have besides their modulars, whichever screen changes it. */
const itemChanges = changesInDoubt<ItemChange>({
  name: 'sectionItems',
  now: async ({ sectionID, item }) => !(await missingAt(sectionID, [item])).length,
})

/** Those of the items that the section doesn't have by now. */
export const missingAt = async <Item extends TypedItem>(sectionID: string, items: Item[]): Promise<Item[]> =>
  missingAmong(await readItems(sectionID), items)

export const missingAmong = <Item extends TypedItem>(assigned: SectionUPCEntry[], items: Item[]): Item[] =>
  items.filter(
    ({ upc, typeCode }) =>
      !assigned.some((one) => Number(one.UPC) === upc && one.relationshipType === typeCode),
  )

/** Each item at the section is a change of its own. */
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
