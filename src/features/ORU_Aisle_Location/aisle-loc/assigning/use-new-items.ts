/*
 * Turns a scanned code into an item of the section and tells the associate how that went. The scan
 * is first reduced to a UPC, then sent with a relationship type, and once the change has succeeded
 * the item's details go into added. The type list and assign share typeCode, so a scan takes the
 * type that is selected when it arrives.
 */
import { ref } from 'vue'
import { readAhead } from '@/back-end/read-ahead'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { repeatable, succeeds } from '@/kit/changes'
import { inPopup } from '@/kit/telling'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { upcOf } from '@/shared/items/typed-number'
import { assignItems } from '../section-content/item-changes'
import { informationOn, itemsBehind, type SectionItem } from '../section-content/section-items'
import { useItemTypes } from './use-item-types'

/** Adds scanned items to the sales floor of a section, each with the type that is chosen at that moment. */
export function useNewItems(screen: Screen, { sectionId: sectionID }: SectionInHand) {
  const { types, typeCode } = useItemTypes(screen, 'reltypeErrSetupAddID')
  /** The item that was added last. */
  const added = ref<SectionItem>()

  async function assign(scanned: string, relationshipType = typeCode.value): Promise<void> {
    const upc = upcOf(scanned)
    if (!upc) return inPopup('invalidUPC')(undefined)
    const { relationshipTypeName = '' } =
      types.value.find(({ relationshipTypeCode }) => relationshipTypeCode === relationshipType) ?? {}
    const entry = { UPC: scanned, relationshipType, relationshipTypeName }
    const information = readAhead(informationOn([entry]))
    // A repeat hands over the type of the first attempt. Without that argument the default would
    // read typeCode again and could pick up a type that was chosen in the meantime.
    const words = repeatable(scanned, () => assign(scanned, relationshipType))
    const add = () => assignItems(sectionID, [{ upc, typeCode: relationshipType }])
    if (!(await succeeds(words, add, tellWhyNot))) return
    $kvToastr.success(text('addedSuccessfully'), 4000)
    // One entry goes in, so the first element is the item just added; added becomes undefined if
    // the list comes back empty.
    added.value = (await itemsBehind([entry], inPopup('errItemDetails'), information))[0]
  }

  return { title: 'addItemText' as const, tip: 'scanEnterUPC' as const, types, typeCode, added, assign }
}

function tellWhyNot(failure: unknown) {
  if (failedWith(failure, -268)) return inPopup('itemAlreadyExist')(failure)
  return inPopup(failedWith(failure, 100) ? 'invalidUPC' : 'aisleAssignItemToSectError')(failure)
}
