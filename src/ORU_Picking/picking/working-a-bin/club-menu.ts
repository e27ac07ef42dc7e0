import type { HeaderAction } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { $createAndWorkPickFlow } from '@/ORU_Mobile/services/create-and-work-pick.service'
import {
  $kvContextMenu,
  type MenuOption,
} from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

/** On every picking screen of a club, a pallet can be picked for which nobody had asked. */
export const clubMenu = (whenPicked: () => void, ...more: MenuOption[]): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () =>
    $kvContextMenu.showContextMenu({
      menuOptions: [
        ...more,
        { desc: text('createAndWorkPick'), onTap: () => $createAndWorkPickFlow.start(whenPicked) },
      ],
    }),
})
