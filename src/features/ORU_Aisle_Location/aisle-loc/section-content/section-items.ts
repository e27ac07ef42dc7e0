import type { SectionUPCEntry } from '@/back-end/adapters/aisle-location'
import { noneIfEmpty } from '@/back-end/aisle-operation'
import type { ForChange } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { floor10 } from '@/core/formats/helpers'
import { user } from '@/core/user'
import { answerTo, type WhenFailed } from '@/kit/ask-back-end'

/** An item in a section, with the type of its assignment. */
export interface SectionItem {
  upc: number
  typeCode: string
  typeName: string
  /** The following fields are missing if the data of the item failed to load. */
  itemNbr?: string
  description?: string
  price?: number
}

/** The UPCs that are assigned to a section. */
export const assignedTo = (sectionID: string, purpose?: ForChange) =>
  noneIfEmpty(
    AisleLocationServicesPublic.ALGetSectionToUPCAssignment({ user: user.getUser(), sectionID, ...purpose }),
  )

export const informationOn = (UPCList: SectionUPCEntry[]) =>
  AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user: user.getUser(), UPCList })

/** Loads the data of the assigned items. If that fails, the rows show only their UPCs. */
export async function itemsBehind(
  assigned: SectionUPCEntry[],
  whenFailed: WhenFailed,
  information?: ReturnType<typeof informationOn>,
): Promise<SectionItem[]> {
  if (!assigned.length) return []
  const known = await answerTo(information ?? informationOn(assigned), whenFailed)
  return assigned.flatMap((entry, place) => {
    const item = {
      upc: parseInt(entry.UPC, 10),
      typeCode: entry.relationshipType,
      typeName: entry.relationshipTypeName,
    }
    if (!known) return item
    // The reply has the order of the request, unless an item is missing from it.
    const found =
      known.length === assigned.length
        ? known[place]!
        : known.find(({ upcNbr }) => parseInt(upcNbr, 10) === item.upc)
    if (!found || !parseInt(found.itemNbr, 10)) return []
    const { itemNbr, itemNbrDescription: description, sellPrice } = found
    return { ...item, itemNbr, description, price: floor10(sellPrice, -2) }
  })
}
