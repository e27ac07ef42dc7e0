import { reactive } from 'vue'
import { text } from '@/core/text'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import type { ComparedItemInfo } from '../../../common/counted-items'
import type { Reason } from '../../widgets/inv-audit-mismatch-list/differences'
import StoreCountReason from './store-count-reason.vue'

/** Asks why the store's count holds. Resolves to an empty record without a reason, and to undefined after Cancel. */
export async function askForReason(item: ComparedItemInfo): Promise<{ reason?: Reason } | undefined> {
  const form = reactive<{ reason?: Reason }>({})
  const answer = await $kvTemplatePopup.show({
    title: text('storeCountSelectionTxt'),
    content: { component: StoreCountReason, props: { item, form } },
    leftText: text('cancel').toUpperCase(),
    rightText: text('done'),
    rightTap: () => form,
  })
  return answer as typeof form | undefined
}
