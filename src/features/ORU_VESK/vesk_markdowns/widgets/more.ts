import type { HeaderAction } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'

const places = {
  connectPrinterText: 'vesk-printer-setup',
  reprintLastLabelText: 'vesk-reprint-last-label',
  markdownCorrectionText: 'vesk-markdown-correction-scanner',
  markdownZeroTxt: 'vesk-markdown-zero',
} as const

export type MoreKey = keyof typeof places

/**
 * Whether some units of an item still wait for their labels. The screens for printer and reprint then hide the menu,
 * which would lead away from those units.
 */
export const isBetweenUnits = () =>
  [...screens.alive].some(({ definition }) => definition.state === 'vesk-multiple-scan-item')

/** The header button that lists the other tasks of a markdown screen. */
export const more = (...keys: MoreKey[]): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () =>
    $kvContextMenu.showContextMenu({
      menuOptions: keys.map((key) => ({ desc: text(key), onTap: () => void $stateLoader.go(places[key]) })),
    }),
})
