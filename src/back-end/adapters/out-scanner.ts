import { formatBinNbrFromObj } from '@/core/formats/helpers'

interface SentFinding {
  item: { upcNbr: string; itemNbr: string }
  message?: string
  printOutOfStockLabel?: string
  description?: string
  shelfCapacity?: string
  backroomQty?: string
  backroomLocation?: { aisle?: string; rack?: string; slot?: string }
}

export const OutScannerAdapterPublic = {
  adaptItemNotOnShelf: ({ backroomLocation = {}, ...found }: SentFinding) => ({
    ...found,
    /** Where the item may be, or what to do, such as "PICK". May be empty. */
    message: found.message ?? '',
    printOutOfStockLabel: found.printOutOfStockLabel === 'true',
    /** Such as "001/022/003". Empty if the item is in no bin of the backroom. */
    bin: formatBinNbrFromObj(backroomLocation),
  }),
}

export type ItemNotOnShelfResult = ReturnType<typeof OutScannerAdapterPublic.adaptItemNotOnShelf>
