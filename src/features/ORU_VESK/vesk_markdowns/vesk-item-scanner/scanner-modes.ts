import type { TextKey } from '@/core/text'
import type { MoreKey } from '../widgets/more'

export type ScannerName = 'vesk-item-scanner' | 'vesk-markdown-correction-scanner' | 'vesk-waste-entry-scan'

interface ScannerMode {
  title: TextKey
  invitation: TextKey
  purpose?: TextKey
  /** For whoever has no label. */
  otherwise?: TextKey[]
  /** Takes the item that was found. */
  next: 'vesk-single-markdown' | 'vesk-markdown-correction' | 'vesk-waste-item-entry'
  menu: MoreKey[]
}

/** The markdown jobs all begin with a scan. */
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
