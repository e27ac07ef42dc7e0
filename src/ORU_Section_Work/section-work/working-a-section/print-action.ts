import type { HeaderAction } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

/** The header's menu, which offers to print a label. */
export const printAction = (onTap: () => void): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () => $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text('printLabel'), onTap }] }),
})
