import { callRest, type WrapperOptions } from '@/back-end/operation'
import { printTime } from '@/back-end/operations/annual-audit'
import type { UserDetails } from '@/core/user'
import { inAudit } from './audit-call'

/** The label of a precount. */
export interface CountLabel {
  printLabelType: 'COUNT' | 'AUDIT'
  fixtureType: string
  /** The place as the label shows it. */
  location?: string | null
  barcode?: string
  scanSequence?: number
  /** The associate who counted. If this is missing, the label names the associate who prints it. */
  userId?: string
  /** For a precount with a list of items: their UPCs, and the number of labels to print. */
  items?: { upcList: number[]; labels: number }
}

/** A label that is the same for every place. */
export interface StaticLabel {
  printLabelType: 'DNI' | 'MULTI_SKU' | 'T_TAG'
}

type PrintOptions = WrapperOptions & { printer: string } & (CountLabel | StaticLabel)

export const printOperations = {
  PrintLabel: ({ user, printer, ...label }: PrintOptions) =>
    callRest({
      user,
      ...inAudit('PrintServices'),
      changes: true,
      method: 'POST',
      urlSuffix: '',
      data: {
        printRequest:
          'fixtureType' in label ? countLabel(user, printer, label) : staticLabel(user, printer, label),
      },
    }),
}

const countLabel = ({ site, country, userid }: UserDetails, printerName: string, label: CountLabel) => ({
  location: label.location,
  itemPrcntdFlag: !!label.items,
  scanSequence: label.scanSequence?.toString(),
  fixtureType: label.fixtureType.toUpperCase(),
  printerName,
  site,
  country,
  userId: label.userId || userid,
  barcode: label.barcode,
  upcList: label.items?.upcList ?? null,
  timestamp: printTime(),
  printQuantity: '1',
  printLabelType: label.printLabelType,
  printDNILabelCount: label.items?.labels ?? null,
})

const staticLabel = (
  { site, country, userid }: UserDetails,
  printerName: string,
  { printLabelType }: StaticLabel,
) => ({
  site,
  country,
  userId: userid,
  timestamp: printTime(),
  printLabelType,
  printerName,
  printQuantity: '1',
})
