import { reactive } from 'vue'
import { answerTo, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { unconfirmedOr } from '../telling'
import ChangeType from './change-type.vue'
import type { SectionItem } from './section-items'

/** Asks how the item belongs to its section, and adds it in that way. Answers the new type's code. */
export async function changeType(
  sectionID: string,
  item: SectionItem,
  whenUnconfirmed: () => void,
): Promise<string | undefined> {
  const isLeft = screens.whetherLeft()
  const types = await answerTo(
    $commonAisleServices.loadRelationshipType(),
    inPopup('aisleRelationTypeError', 'reltypeErrSetupID'),
  )
  if (!types?.length || isLeft()) return
  const form = reactive({ typeCode: types[0]!.relationshipTypeCode })
  const isWanted = await $kvTemplatePopup.show({
    title: text('changeTypeText'),
    content: { component: ChangeType, props: { item, types, form } },
    rightText: text('save'),
    rightTap: () => form.typeCode !== item.typeCode,
    holdsScans: true,
  })
  if (!isWanted) return
  const assignment = AisleLocationServicesPublic.ALAssignUPCToSection({
    user: user.getUser(),
    sectionID,
    UPC: item.upc,
    relationshipType: form.typeCode,
  })
  if (await succeeds(assignment, unconfirmedOr(inPopup('invalidUPC'), whenUnconfirmed))) return form.typeCode
}
