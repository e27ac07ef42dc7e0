import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import type { RecordAuditResult } from '@/back-end/operations/audit'
import { appCache } from '@/core/app-cache'
import type { ShownQuantity } from '@/core/formats/quantity'
import type { ListedBin } from './bins/bin-selection'

/** An item with a wrong on-hand quantity, which the associate has put on the get list. */
interface ItemToGet {
  itemNbr: string
  upc: string
  description: string
  shelfCap: ShownQuantity
}

/** Records that a screen leaves for a screen of another feature. Taking a record also removes it. */
export const leftFor = {
  /** A bin that was counted for the annual inventory, which goes on with it. */
  annualInventory: record<Omit<RecordAuditResult, 'status'>>('binFinalizeObject'),
  /** The bins to cap before a department or section is worked. Section work has just loaded them. */
  backroomTool: record<readonly ListedBin[]>('bins'),
  /** The bins to cap before a count can be sent. */
  binSearch: record<readonly ListedBin[]>('uncappedBins'),
  /** The item that the item screen has put on the get list. */
  getList: record<ItemToGet>('overstatedHunt'),
  /** Set if a link from another app has opened the item screen. */
  itemScreen: record<true>('appSwapIntoItemLookup'),
  /** The label format that the associate has chosen for items that are missing on their shelf. */
  outLabels: record<LabelFormatEntry>('labelSelected'),
}

function record<T>(key: string) {
  return {
    leave: (left: T) => appCache().add(key, left),
    take(): T | undefined {
      const left = appCache().get<T>(key)
      appCache().remove(key)
      return left
    },
  }
}
