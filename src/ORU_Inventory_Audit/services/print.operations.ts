import dayjs from 'dayjs'
import { callRest, type WrapperOptions } from '@/ORU_SOAPClient/operation'
import { inAudit } from './audit-call'

/** The label of a precount. */
export interface CountLabel {
  printLabelType: 'COUNT' | 'AUDIT'
  fixtureType: string
  /** As shown. */
  location?: string | null
  barcode?: string
  scanSequence?: number
  /** Who counted; the one who prints, if nobody is told. */
  userId?: string
  /** Of a precount with a list of items: their UPCs, and how many labels they take. */
  items?: { upcList: number[]; labels: number }
}

/** A label that names no place. */
export interface StaticLabel {
  printLabelType: 'DNI' | 'MULTI_SKU' | 'T_TAG'
}

type PrintOptions = WrapperOptions & { printer: string } & (CountLabel | StaticLabel)

export const printOperations = {
  PrintLabel({ user, printer, ...label }: PrintOptions) {
    const { site, country, userid } = user
    return callRest({
      user,
      ...inAudit('PrintServices'),
      changes: 'status',
      method: 'POST',
      urlSuffix: '',
      data: {
        printRequest: {
          ...('fixtureType' in label && countLabel(label)),
          printLabelType: label.printLabelType,
          printerName: printer,
          site,
          country,
          userId: ('userId' in label && label.userId) || userid,
          timestamp: dayjs().format('MM-DD-YYYY HH:mm:ss'),
          printQuantity: '1',
        },
      },
    })
  },
}

const countLabel = ({ location, fixtureType, barcode, scanSequence, items }: CountLabel) => ({
  location,
  itemPrcntdFlag: !!items,
  scanSequence: String(scanSequence),
  fixtureType: fixtureType.toUpperCase(),
  barcode,
  upcList: items?.upcList ?? null,
  printDNILabelCount: items?.labels ?? null,
})
