import { openLayer } from '@/core/overlays/layers'
import ActionSheet from './action-sheet.vue'

export interface ActionSheetButton {
  text: string
  onTap: () => unknown
  /** It ends something. */
  isBad?: boolean
}

interface ActionSheetOptions {
  title?: string
  buttons: ActionSheetButton[]
}

/** What can be done with one thing, within reach of the thumb. */
export const $kvActionSheet = {
  show(options: ActionSheetOptions) {
    const sheet = openLayer({
      component: ActionSheet,
      props: { ...options, onChoose: choose, onClose: () => sheet.close() },
      actsAtFoot: true,
    })

    /** The sheet goes first: what the button opens may be a layer of its own. */
    function choose({ onTap }: ActionSheetButton) {
      sheet.close()
      onTap()
    }
  },
}
