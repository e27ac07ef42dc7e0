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
    /** Where the item may be, or what is to be done, such as "PICK". */
    message: found.message ?? '',
    printOutOfStockLabel: found.printOutOfStockLabel === 'true',
    /** "001/022/003", or nothing when the backroom has none. */
    bin: formatBinNbrFromObj(backroomLocation),
  }),
}

export type ItemNotOnShelfResult = ReturnType<typeof OutScannerAdapterPublic.adaptItemNotOnShelf>
