import type { HeaderAction } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvContextMenu, type MenuOption } from '@/kit/dialogs/show-context-menu'
import { $createAndWorkPickFlow } from '../create-and-work-pick'

/** The menu of the picking screens in a club. It offers to pick a pallet that isn't listed. */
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
