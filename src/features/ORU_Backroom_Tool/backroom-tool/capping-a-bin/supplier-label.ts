import type { Screen } from '@/core/screens/screen'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { CountedItem } from './counted-item'

/** Prints a label for an item that its supplier looks after. If no printer is linked, opens the printer screen. */
export function printSupplierLabel(screen: Screen, { item, sensitivityLevel }: CountedItem) {
  if (sensitivityLevel === '-1') return
  const { itemNbr } = item
  const label = { code: '9', description: 'INVENTORY' }
  if ($printerSetup.getCurrentSettings().printer)
    void $printerSetup.printItemLabel(itemNbr, label, { shouldPrintQRB: true })
  else if (screen.inFront) $printerSetup.show({ context: 'supplierInventory', id: itemNbr, itemInfo: item })
}
