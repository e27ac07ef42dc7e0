import ContextMenu from '@/ORU_Mobile/core/overlays/context-menu.vue'
import { openLayer } from '@/ORU_Mobile/core/overlays/layers'
import { hardwareKey } from '../peripheral/hardwareKey'

export interface MenuOption {
  desc: string
  /** A context menu hands over nothing, an options menu its row's item, index, the tap event and `desc`. */
  onTap: (...given: any[]) => unknown
}

export interface ContextMenuShowOptions {
  menuOptions: MenuOption[]
}

/** The actions of a screen, in the corner under its header's menu button. */
export const $kvContextMenu = {
  showContextMenu({ menuOptions }: ContextMenuShowOptions) {
    const close = () => {
      hardwareKey.resume()
      remove()
    }
    const remove = openLayer({
      component: ContextMenu,
      props: { menuOptions, onChoose: choose, onClose: close },
      onBackKey: close,
    })
    hardwareKey.suspendForModal()

    // The menu goes first: what the option opens may need the keys.
    function choose({ onTap }: MenuOption) {
      close()
      const followUp = onTap()
      if (typeof followUp === 'function') followUp()
    }
  },
}
