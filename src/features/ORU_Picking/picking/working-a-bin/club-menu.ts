import type { HeaderAction } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvContextMenu, type MenuOption } from '@/kit/dialogs/show-context-menu'
import { $createAndWorkPickFlow } from '../create-and-work-pick'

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
