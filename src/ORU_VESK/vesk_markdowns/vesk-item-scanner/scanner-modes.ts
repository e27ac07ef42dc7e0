/*
 * Holds what differs between the three scanner screens, which share one controller: the texts, the
 * state that receives the found item and the entries of the menu. The controller picks its entry
 * by the name of its state. Menu entries for screens that are not built are left out, so a menu
 * can turn out empty.
 */
import { isBuilt } from '@/ORU_Mobile/core/features'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'

export type ScannerName = 'vesk-item-scanner' | 'vesk-markdown-correction-scanner' | 'vesk-waste-entry-scan'

interface ScannerMode {
  title: TextKey
  invitation: TextKey
  purpose?: TextKey
  /** For whoever has no label. */
  otherwise?: TextKey[]
  /** Takes the item that was found. */
  next: 'vesk-single-markdown' | 'vesk-markdown-correction' | 'vesk-waste-item-entry'
  /**
   * Has to be a function: the helpers it calls are constants declared further down and do not
   * exist yet while the table is being built. It also looks up the texts anew on each call.
   */
  menuOptions: () => MenuOption[]
}

/** The markdown jobs all begin with a scan. */
export const scannerModes: Record<ScannerName, ScannerMode> = {
  'vesk-item-scanner': {
    title: 'pelkText',
    invitation: 'veskScanItem',
    next: 'vesk-single-markdown',
    menuOptions: () => [
      ...connectPrinter(),
      ...leadingTo('reprintLastLabelText', 'vesk-reprint-last-label'),
      ...leadingTo('markdownCorrectionText', 'vesk-markdown-correction-scanner'),
    ],
  },
  'vesk-markdown-correction-scanner': {
    title: 'markdownCorrectionText',
    invitation: 'scanPelk',
    purpose: 'toCorrectMarkdown',
    otherwise: ['missingLabel', 'scanUPCInstead'],
    next: 'vesk-markdown-correction',
    menuOptions: () => connectPrinter(),
  },
  'vesk-waste-entry-scan': {
    title: 'wasteEntry',
    invitation: 'veskScanItem',
    purpose: 'toCreateWasteTxt',
    next: 'vesk-waste-item-entry',
    menuOptions: () => leadingTo('markdownZeroTxt', 'vesk-markdown-zero'),
  },
}

/**
 * Gives a list of one or none, so that callers can spread it without a check.
 */
const leadingTo = (
  key: TextKey,
  state: 'vesk-reprint-last-label' | 'vesk-markdown-correction-scanner' | 'vesk-markdown-zero',
): MenuOption[] => (isBuilt(state) ? [{ desc: text(key), onTap: () => void $stateLoader.go(state) }] : [])

const connectPrinter = (): MenuOption[] =>
  isBuilt('vesk-printer-setup')
    ? [
        {
          desc: text('connectPrinterText'),
          // Opened from the menu there is no markdown to carry, so the task is passed instead;
          // goPrintLabel opens the same state with a markdown.
          onTap: () => void $stateLoader.go('vesk-printer-setup', { printerTask: 'setup' }),
        },
      ]
    : []
