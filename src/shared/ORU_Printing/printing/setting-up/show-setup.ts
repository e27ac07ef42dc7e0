import { $stateLoader } from '@/core/screens/state-loader'
import type { LabelledItem } from '../printing-labels/labels'
import { getCurrentSettings } from '../printing-labels/printer-settings'

/** What a label is printed for, with the number of what it names. */
type Purpose =
  | {
      context: 'item' | 'backroomToolItem' | 'supplierInventory' | 'oosFinalize' | 'oosOutsNotScanned'
      /** The item's number. */
      id: string
    }
  | {
      context: 'bin' | 'al'
      /** The location number. */
      id: string
    }
  | { context: 'pallet'; id: string }
  | { context: 'setup' | 'inventory' | 'section'; id?: undefined }

export type LabelContext = Purpose['context']

type SetupRequest = Purpose & {
  /** Whether screens that scan items print a label of each from now on. */
  autoPrint?: boolean
  itemInfo?: LabelledItem
  /** The one place on the shelf that the label names. */
  modItem?: string
}

/** Opens the screen on which the associate links a printer, chooses a label type and prints. */
export function showSetup({ context, id, autoPrint = false, itemInfo, modItem }: SetupRequest) {
  getCurrentSettings().autoPrint = autoPrint
  void $stateLoader.go('printer-setup', { labelContext: context, labelId: id, itemInfo, modItem })
}
