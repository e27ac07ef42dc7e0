import { markup } from '@/ORU_Mobile/core/markup'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $kvAdvPopup } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

/** Asks before something leaves its section. */
export const removeOption = <Row>(
  kind: TextKey,
  nameOf: (row: Row) => string,
  remove: (row: Row) => unknown,
): MenuOption => ({
  desc: text('remove'),
  onTap: (row: Row) =>
    $kvAdvPopup.show({
      title: text('confirmRemove'),
      msg: markup`${text('removeConfirmation')} ${text(kind)}?<br /><b>${nameOf(row)}</b>`,
      rightText: text('remove'),
      rightType: 'bad',
      rightTap: () => void remove(row),
    }),
})

export const modifyOption = <Row>(modify: (row: Row) => unknown): MenuOption => ({
  desc: text('modifyText'),
  onTap: modify,
})
