import type { TextKey } from '@/core/text'
import type { MoreKey } from '../widgets/more'

export type ScannerName = 'vesk-item-scanner' | 'vesk-markdown-correction-scanner' | 'vesk-waste-entry-scan'

interface ScannerMode {
  title: TextKey
  invitation: TextKey
  purpose?: TextKey
  /** The hint for an associate who has no markdown label. */
  otherwise?: TextKey[]
  /** The screen that opens with the item that was found. */
  next: 'vesk-single-markdown' | 'vesk-markdown-correction' | 'vesk-waste-item-entry'
  menu: MoreKey[]
}

/** Markdowns, corrections and waste entries each start on their own scanner screen. */
export const scannerModes: Record<ScannerName, ScannerMode> = {
  'vesk-item-scanner': {
    title: 'pelkText',
    invitation: 'veskScanItem',
    next: 'vesk-single-markdown',
    menu: ['connectPrinterText', 'reprintLastLabelText', 'markdownCorrectionText'],
  },
  'vesk-markdown-correction-scanner': {
    title: 'markdownCorrectionText',
    invitation: 'scanPelk',
    purpose: 'toCorrectMarkdown',
    otherwise: ['missingLabel', 'scanUPCInstead'],
    next: 'vesk-markdown-correction',
    menu: ['connectPrinterText'],
  },
  'vesk-waste-entry-scan': {
    title: 'wasteEntry',
    invitation: 'veskScanItem',
    purpose: 'toCreateWasteTxt',
    next: 'vesk-waste-item-entry',
    menu: ['markdownZeroTxt'],
  },
}
