/*
 * Assigns scanned items to a section, using the relationship type chosen on the screen. A scan
 * goes to the back end first, and only after a success is the item looked up, so that the screen
 * can show what was added. If the associate has left the screen by then, other screens are told of
 * the change instead.
 */
import { ref } from 'vue'
import { succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { withoutZeros } from '@/ORU_SOAPClient/aisle-operation'
import { failedWith } from '@/ORU_SOAPClient/service-error'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { itemsBehind, type SectionItem } from '../section-content/section-items'
import { unconfirmedOr } from '../telling'
import { useItemTypes } from './use-item-types'

/** Items for the sales floor of a section, each of the type that is chosen when it is scanned. */
export function useNewItems(screen: Screen, { sectionId: sectionID }: SectionInHand) {
  const { types, typeCode } = useItemTypes(screen, 'reltypeErrSetupAddID')
  /** The last one. */
  const added = ref<SectionItem>()

  async function assign(scanned: string) {
    // Read before the request, so that choosing another type while it runs can't make the entry
    // below differ from what was assigned.
    const relationshipType = typeCode.value
    const assignment = AisleLocationServicesPublic.ALAssignUPCToSection({
      user: user.getUser(),
      sectionID,
      UPC: withoutZeros(scanned),
      relationshipType,
    })
    // A failed assignment ends here, and the last added item stays as it was.
    if (!(await succeeds(assignment, unconfirmedOr(tellWhyNot)))) return
    $kvToastr.success(text('addedSuccessfully'), 4000)
    if (!screen.inFront) return broadcast('sectionChanged', sectionID)
    // The name is empty if the types were never loaded or don't include this code.
    const { relationshipTypeName = '' } =
      types.value.find(({ relationshipTypeCode }) => relationshipTypeCode === relationshipType) ?? {}
    const entry = { UPC: scanned, relationshipType, relationshipTypeName }
    // Stays undefined if the lookup brings no item, though the assignment itself has been made.
    added.value = (await itemsBehind([entry], inPopup('errItemDetails')))[0]
  }

  return { title: 'addItemText' as const, tip: 'scanEnterUPC' as const, types, typeCode, added, assign }
}

/**
 * Code -268 is told as an item that is already there, code 100 as an invalid UPC, and anything
 * else as a general error.
 */
function tellWhyNot(failure: unknown) {
  if (failedWith(failure, -268)) return inPopup('itemAlreadyExist')(failure)
  return inPopup(failedWith(failure, 100) ? 'invalidUPC' : 'aisleAssignItemToSectError')(failure)
}
