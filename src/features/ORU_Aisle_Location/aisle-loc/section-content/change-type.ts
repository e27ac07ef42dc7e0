import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, succeeds } from '@/kit/ask-back-end'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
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
