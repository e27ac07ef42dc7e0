/*
 * Reshapes the sales and the event history of an item from the server's replies. Sales are rebuilt
 * entry by entry: amounts pass through `quantityOf`, and both series are reversed, so the reply
 * has to name the latest first for the result to start with the oldest. The event history keeps
 * its field names and entries as sent; `readPIHistory` only wraps single entries in lists and
 * drops fields without entries.
 */
import { dateText, storeTime } from '@/core/formats/dates'
import { mapArrayOrObj } from '@/core/formats/helpers'
import { quantityOf } from '@/core/formats/quantity'
import { list } from './base'

interface SalesHistory {
  /**
   * May stay undefined, whereas `soldIn` makes the amounts of both series fall back to zero.
   */
  dailyAverage?: number
  weeklyAverage?: number
  /** Oldest day first. The date reads like "3/6". */
  dailySalesData: { date: string; amount: number }[]
  weeklySalesData: { week: string; amount: number }[]
}

/**
 * The latest events of an item by kind, newest first. The fields `no…SinceXDays` say how many days the store looked
 * back.
 */
export interface PIHistory {
  /**
   * Each field is optional because `readPIHistory` drops those for which `list` finds nothing: `{
   * lastScanUnit: '' }` becomes `{}`. A field that is present therefore holds at least one entry.
   */
  lastPickUnit?: (Happened & { pickNeed: string; lastChangeUserID?: string })[]
  lastShelfCapacity?: { amount: string; auditFields: { lastModifiedDate: string; lastModifiedBy?: string } }[]
  lastSaleUnit?: StockChange[]
  lastScanUnit?: Scan[]
  lastOnHandChangeUnit?: (StockChange & { modifiedBy?: { userID: string } })[]
  lastReceivingUnit?: StockChange[]
  lastShelfAvailScanUnit?: Scan[]
  noPickDataSinceXDays?: string[]
  noShelfCapChangeDataSinceXDays?: string[]
  noSaleDataSinceXDays?: string[]
  noScanDataSinceXDays?: string[]
  noOnHandChangeDataSinceXDays?: string[]
  noReceivingDataSinceXDays?: string[]
  noLastShelfAvailScanDataSinceXDays?: string[]
}

interface Happened {
  /** Local time, such as "2027-01-01T09:30:00.000". */
  state: { eventTime: string }
}

type StockChange = Happened & { lastOnHandAdjustmentQuantity?: { amount?: string } }
type Scan = Happened & { scanUserID?: string }

type OneOrMany<T> = T | T[]
type Sold = { soldUnit: { quantity: { amount: string } } }

interface SentSales {
  dailyAverageSales?: { amount?: string }
  weeklyAverageSales?: { amount?: string }
  /**
   * Both series have to be sent, unlike the averages, because their mapped lists are reversed
   * without a check for undefined.
   */
  dailySales: OneOrMany<Sold & { day: string }>
  weeklySales: OneOrMany<Sold & { week: string }>
}

export function readSalesHistory(sent: SentSales): SalesHistory {
  return {
    dailyAverage: quantityOf(sent.dailyAverageSales?.amount),
    weeklyAverage: quantityOf(sent.weeklyAverageSales?.amount),
    dailySalesData: mapArrayOrObj(sent.dailySales, (entry) => ({
      date: dateText(storeTime(entry.day), 'M/D'),
      amount: soldIn(entry),
    }))!.reverse(),
    weeklySalesData: mapArrayOrObj(sent.weeklySales, (entry) => ({
      week: entry.week,
      amount: soldIn(entry),
    }))!.reverse(),
  }
}

const soldIn = ({ soldUnit }: Sold) => quantityOf(soldUnit.quantity.amount) ?? 0

/** Fields with a single entry become lists, too. */
export const readPIHistory = (sent: Record<string, unknown> = {}): PIHistory =>
  Object.fromEntries(
    Object.entries(sent)
      .map(([field, value]) => [field, list(value)] as const)
      .filter(([, entries]) => entries.length),
  )
