import { text } from '@/core/text'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import ScanPrinter from './scan-printer.vue'

/** What is scanned next is a printer, which whoever asks links. */
export const askForPrinter = () =>
  $kvTemplatePopup.show({
    title: text('scanPrinter'),
    content: { component: ScanPrinter },
    rightText: text('cancel'),
    onlyOne: true,
  })
