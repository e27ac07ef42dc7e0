/*
 * Builds a header action whose tap opens a context menu, with one option for each key that the
 * screen passes, in the order passed. Choosing an option goes to the state that its key is paired
 * with.
 */
import type { HeaderAction } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

/**
 * Each key serves twice, as the option's text key and as the way to its state, so a new entry
 * needs both a text and a registered state.
 */
const places = {
  connectPrinterText: 'vesk-printer-setup',
  reprintLastLabelText: 'vesk-reprint-last-label',
  markdownCorrectionText: 'vesk-markdown-correction-scanner',
  markdownZeroTxt: 'vesk-markdown-zero',
} as const

export type MoreKey = keyof typeof places

/** The header's button for what else can be done from a markdown screen. */
export const more = (...keys: MoreKey[]): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  // The options' texts are looked up at each tap, the button's own label when the action is built.
  onTap: () =>
    $kvContextMenu.showContextMenu({
      menuOptions: keys.map((key) => ({ desc: text(key), onTap: () => void $stateLoader.go(places[key]) })),
    }),
})
