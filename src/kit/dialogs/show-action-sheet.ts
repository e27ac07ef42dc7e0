import { openLayer } from '@/core/overlays/layers'
import ActionSheet from './action-sheet.vue'

export interface ActionSheetButton {
  text: string
  onTap: () => unknown
  /** It removes or ends something. */
  isBad?: boolean
}

interface ActionSheetOptions {
  title?: string
  buttons: ActionSheetButton[]
}

/** Shows the actions for one thing at the bottom of the screen, where the thumb can reach them. */
export const $kvActionSheet = {
  show(options: ActionSheetOptions) {
    const sheet = openLayer({
      component: ActionSheet,
      props: { ...options, onChoose: choose, onClose: () => sheet.close() },
      actsAtFoot: true,
    })

    /** Closes the sheet first, because the button may open a dialog. */
    function choose({ onTap }: ActionSheetButton) {
      sheet.close()
      onTap()
    }
  },
}
