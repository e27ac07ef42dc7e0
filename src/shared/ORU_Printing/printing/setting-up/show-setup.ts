import { $stateLoader } from '@/core/screens/state-loader'
import type { LabelledItem } from '../printing-labels/labels'
import { getCurrentSettings } from '../printing-labels/printer-settings'

/** What the label is for, and the number of that thing. */
type Purpose =
  | {
      context:
        | 'item'
        | 'backroomToolItem'
        | 'freshTruckItem'
        | 'supplierInventory'
        | 'oosFinalize'
        | 'oosOutsNotScanned'
      /** The item number. */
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
  /** Screens that scan items print a label for each from now on. */
  autoPrint?: boolean
  itemInfo?: LabelledItem
  /** The place on the shelf, if the label is for one place only. */
  modItem?: string
}

/** Opens the screen on which the associate links a printer, chooses a label type and prints. */
export function showSetup({ context, id, autoPrint = false, itemInfo, modItem }: SetupRequest) {
  getCurrentSettings().autoPrint = autoPrint
  void $stateLoader.go('printer-setup', { labelContext: context, labelId: id, itemInfo, modItem })
}
