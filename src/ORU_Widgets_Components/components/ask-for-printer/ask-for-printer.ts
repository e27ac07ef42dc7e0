import { text } from '@/ORU_Mobile/core/text'
import { $kvTemplatePopup } from '../template-popup/kv-template-popup'
import ScanPrinter from './scan-printer.vue'

/** What is scanned next is a printer, which whoever asks links. */
export const askForPrinter = () =>
  $kvTemplatePopup.show({
    title: text('scanPrinter'),
    content: { component: ScanPrinter },
    rightText: text('cancel'),
    onlyOne: true,
    takesKeys: true,
  })
