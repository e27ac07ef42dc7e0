import { PrinterServicesPublic, type SignItem } from '@/back-end/operations/printer'
import { logged } from '@/kit/ask-back-end'

const LASER = '0'

/** Prints a club's signs, on its laser printer unless another is given. The caller says how it ended. */
export async function printSigns(items: SignItem[], printerMac = LASER): Promise<boolean> {
  try {
    await logged('Printing', PrinterServicesPublic.PrintLabelTallis, { items, printerMac })
    return true
  } catch {
    return false
  }
}
