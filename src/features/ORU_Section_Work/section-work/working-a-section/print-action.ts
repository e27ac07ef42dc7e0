/*
 * Builds a header button whose tap opens a context menu with a single entry, and choosing that
 * entry runs `onTap`.
 */
import type { HeaderAction } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'

/** The header menu for printing a label. */
export const printAction = (onTap: () => void): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () => $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text('printLabel'), onTap }] }),
})
