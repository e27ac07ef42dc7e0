import { reactive } from 'vue'
import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import type { SignItem } from '@/back-end/operations/printer'
import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'

/** The associate's printer and labels. All screens share this one reactive record. */
export interface PrinterSettings {
  /** Screens that scan items print a label for each. */
  autoPrint: boolean
  /** The MAC address of the printer for all work, as scanned or typed. Empty if none is linked. */
  printer: string
  /** The label type that was chosen last for each kind of work. */
  labels: { items?: LabelFormatEntry; freshTruck?: LabelFormatEntry }
  /** The label for new prices, by retail group or by what else the prices are for. */
  priceLabels: Record<string, PriceLabel>
  /** The queue of signs to be printed together. */
  printBatchQue: SignItem[]
}

interface PriceLabel extends LabelFormatEntry {
  /** Missing if it is the printer for all work. */
  printer?: string
}

const SETTINGS = 'printerSettings'

/** The settings belong to the associate in this store. They are kept while a colleague uses the device. */
export function getCurrentSettings(): PrinterSettings {
  const { country, site, userid } = user.getUser()
  const whose = [country, site, userid]
  const known = appCache().get<PrinterSettings>(SETTINGS, whose)
  if (known) return known
  const settings: PrinterSettings = reactive({
    autoPrint: false,
    printer: '',
    labels: {},
    priceLabels: {},
    printBatchQue: [],
  })
  appCache().add(SETTINGS, settings, whose)
  return settings
}

const LINKED = 'printer'

/** The printer that was linked last, on any screen. */
export const linkedPrinter = () => appCache().get<string>(LINKED)
export const unlinkPrinter = () => appCache().remove(LINKED)

/** Remembers a printer, which all screens that link one will offer first. */
export function offerPrinter(printer?: string) {
  if (printer) appCache().add(LINKED, printer)
}

export const offeredPrinter = () => linkedPrinter() || getCurrentSettings().printer
