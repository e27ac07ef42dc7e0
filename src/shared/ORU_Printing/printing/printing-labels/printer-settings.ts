import { reactive } from 'vue'
import type { SignItem } from '@/back-end/operations/printer'
import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'
import type { LabelledItem } from './labels'

/** The associate's printer and what it prints. There is one record, which every holder reads and changes live. */
export interface PrinterSettings {
  /** Screens that scan items print a label of each. */
  autoPrint: boolean
  /** The printer's MAC address as it was scanned or typed; empty while none is linked. */
  printer: string
  /** The chosen label type by its code and its name; empty while none is chosen. */
  labelType: string
  description: string
  /** The item whose signs are to be printed. */
  signData?: LabelledItem
  /** The signs that wait to be printed together. */
  printBatchQue: SignItem[]
}

const SETTINGS = 'printerSettings'

/** Of this associate in this store. They wait, with their signs, while somebody else has the device. */
export function getCurrentSettings(): PrinterSettings {
  const { country, site, userid } = user.getUser()
  const whose = [country, site, userid]
  const known = appCache().get<PrinterSettings>(SETTINGS, whose)
  if (known) return known
  const settings = reactive({
    autoPrint: false,
    printer: '',
    labelType: '',
    description: '',
    printBatchQue: [],
  })
  appCache().add(SETTINGS, settings, whose)
  return settings
}

const OFFERED = 'printer'

/** Offers a printer wherever one is linked next, whether or not this one is linked. */
export function offerPrinter(printer?: string) {
  if (printer) appCache().add(OFFERED, printer)
}

export const offeredPrinter = () => appCache().get<string>(OFFERED) || getCurrentSettings().printer
