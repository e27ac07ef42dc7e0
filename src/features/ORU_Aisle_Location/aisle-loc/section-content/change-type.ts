import { reactive } from 'vue'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import ChangeType from './change-type.vue'
import { assignItems } from './item-changes'
import type { SectionItem } from './section-items'

/**
 * Asks for the new type of an item, and adds the item to its section with that type. Returns the code of the new
 * type.
 */
export async function changeType(
  sectionID: string,
  item: SectionItem,
  others: SectionItem[],
  isAsShown: () => Promise<boolean>,
  lookAgain: () => void,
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
  if (!isWanted || !(await isAsShown())) return
  const { typeCode } = form
  // An earlier change may have added the new type without removing the old one.
  if (others.some((other) => other.upc === item.upc && other.typeCode === typeCode)) return typeCode
  const assign = () => assignItems(sectionID, [{ upc: item.upc, typeCode }])
  const name = `${item.description ?? item.upc} (${text('changeTypeText')})`
  if (await succeeds(repeatable(name), assign, inPopup('invalidUPC'), { lookAgain })) return typeCode
}
