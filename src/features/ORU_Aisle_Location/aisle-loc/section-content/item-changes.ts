import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { user } from '@/core/user'
import { assignedTo } from './section-items'

/** An item, in one of the ways in which it can belong to a section. */
export interface TypedItem {
  upc: number
  typeCode: string
}

interface ItemChange extends Change {
  /** The section's number. */
  about: string
  items: readonly TypedItem[]
  /** Whether the section has them from then on, or has them no more. */
  isThere: boolean
}

/** What sections have besides their modulars, whichever screen changes it. */
export const itemChanges = changesInDoubt<ItemChange>({
  name: 'sectionItems',
  async cameAbout({ about, items, isThere }) {
    const assigned = await assignedTo(about)
    const has = ({ upc, typeCode }: TypedItem) =>
      assigned.some((one) => Number(one.UPC) === upc && one.relationshipType === typeCode)
    return items.every((item) => has(item) === isThere)
  },
})

export const assignItems = (sectionID: string, items: readonly TypedItem[]) =>
  itemChanges.make({ about: sectionID, items, isThere: true }, () =>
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
  itemChanges.make({ about: sectionID, items, isThere: false }, () =>
    AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({
      user: user.getUser(),
      sectionID,
      UPC: items.map(({ upc: UPC, typeCode: relationshipType }) => ({ UPC, relationshipType })),
      appName: true,
    }),
  )
