import { PrinterServicesPublic, type SignItem } from '@/back-end/operations/printer'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'

const LASER = '0'

/** Prints a club's signs. The default is the laser printer. The caller tells the associate about a success. */
export function printSigns(items: SignItem[], printerMac = LASER): Promise<boolean> {
  const name = items.length > 1 ? text('batchText') : items[0]!.itemDesc
  const print = () => logged('Printing', PrinterServicesPublic.PrintLabelTallis, { items, printerMac })
  return succeeds(seenAt(name, text('printerText')), print, 'signPrintErrorMsg', { canCancel: false })
}
