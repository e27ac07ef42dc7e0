import { openLayer } from '@/core/overlays/layers'
import ContextMenu from './context-menu.vue'

export interface MenuOption {
  desc: string
  /** A context menu hands over nothing, an options menu its row's item, index, the tap event and `desc`. */
  onTap: (...given: any[]) => unknown
}

interface ContextMenuShowOptions {
  menuOptions: MenuOption[]
}

/** The actions of a screen, in the corner under its header's menu button. */
export const $kvContextMenu = {
  showContextMenu({ menuOptions }: ContextMenuShowOptions) {
    const menu = openLayer({
      component: ContextMenu,
      props: { menuOptions, onChoose: choose, onClose: () => menu.close() },
    })

    function choose({ onTap }: MenuOption) {
      // The menu goes first: what the option opens may be a layer of its own.
      menu.close()
      const followUp = onTap()
      if (typeof followUp === 'function') followUp()
    }
  },
}
