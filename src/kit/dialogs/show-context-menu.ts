import { openLayer } from '@/core/overlays/layers'
import ContextMenu from './context-menu.vue'

export interface MenuOption {
  desc: string
  /** A context menu passes no arguments. An options menu passes the row's item, its index, the tap event and `desc`. */
  onTap: (...given: any[]) => unknown
}

interface ContextMenuShowOptions {
  menuOptions: MenuOption[]
}

/** Shows the actions of a screen, below the menu button in the header. */
export const $kvContextMenu = {
  showContextMenu({ menuOptions }: ContextMenuShowOptions) {
    const menu = openLayer({
      component: ContextMenu,
      props: { menuOptions, onChoose: choose, onClose: () => menu.close() },
    })

    function choose({ onTap }: MenuOption) {
      // Closes the menu first, because the option may open a dialog.
      menu.close()
      const followUp = onTap()
      if (typeof followUp === 'function') followUp()
    }
  },
}
