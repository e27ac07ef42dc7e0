/*
 * Turns an item's history into what the activity card draws. Each of the `sources` picks one kind
 * of record from the history and maps it to the common Event, which activityOf then formats for
 * the list and, for the first record, for the chart. Nothing is sorted, so the history has to
 * arrive with the latest record first; hoursSinceDelivery relies on that too.
 */
import dayjs from 'dayjs'
import type { PIHistory } from '@/back-end/adapters/item-history'
import { appScope } from '@/core/app-scope'
import { dateText, storeTime } from '@/core/formats/dates'
import { number } from '@/core/formats/number-formats'
import type { TextKey } from '@/core/text'
import type { ActivityChartPoint } from '@/kit/graphs/oru-scatter-plot.vue'

/** One kind of event, such as sales. The chart shows the latest as a dot, the list shows all. */
interface ActivityKind {
  legend: TextKey
  title: TextKey
  none: TextKey
  color: string
  /** The number of days that were searched. */
  days: string
  entries: { time: string; userid?: string; amount: string }[]
  /**
   * Undefined if nothing happened, so the chart gets no dot for this kind.
   */
  latest?: ActivityChartPoint
}

/**
 * A record before formatting: `time` is still the text from the history, and `amount` is absent
 * for scans.
 */
interface Event {
  time: string
  userid?: string
  amount?: string
}

interface Source {
  legend: TextKey
  /**
   * Needed only where the title differs from the legend, which activityOf uses otherwise.
   */
  title?: TextKey
  none: TextKey
  color: string
  /**
   * The field whose first element is the number of days, as in `noSaleDataSinceXDays: ['30']`.
   */
  days: keyof PIHistory
  events: (history: PIHistory) => Event[] | undefined
}

/**
 * The result keeps this order. stockChange is a constant declared further down, so it may be used
 * only inside the `events` functions, which run once the module has loaded.
 */
const sources: Source[] = [
  {
    legend: 'pickHistory',
    none: 'noPickData',
    color: '#ffd700',
    days: 'noPickDataSinceXDays',
    events: ({ lastPickUnit }) =>
      lastPickUnit?.map(({ state, pickNeed, lastChangeUserID }) => ({
        time: state.eventTime,
        amount: pickNeed,
        userid: lastChangeUserID,
      })),
  },
  {
    legend: 'shelfCapChange',
    none: 'noShelfCapChangeData',
    color: '#2181ec',
    days: 'noShelfCapChangeDataSinceXDays',
    events: ({ lastShelfCapacity }) =>
      lastShelfCapacity?.map(({ amount, auditFields }) => ({
        time: auditFields.lastModifiedDate,
        amount,
        userid: auditFields.lastModifiedBy,
      })),
  },
  {
    legend: 'sale',
    none: 'noSaleData',
    color: '#f00',
    days: 'noSaleDataSinceXDays',
    events: ({ lastSaleUnit }) => lastSaleUnit?.map(stockChange),
  },
  {
    legend: 'scan',
    none: 'noScanData',
    color: '#1e8449',
    days: 'noScanDataSinceXDays',
    // Scans carry no amount, so their dot is drawn with a quantity of 0.
    events: ({ lastScanUnit }) =>
      lastScanUnit?.map(({ state, scanUserID }) => ({ time: state.eventTime, userid: scanUserID })),
  },
  {
    legend: 'onHand',
    title: 'onHandText',
    none: 'noOnHandChangeData',
    color: '#f09',
    days: 'noOnHandChangeDataSinceXDays',
    // Only this kind adds a user to stockChange, and `userid` stays undefined if the record
    // doesn't say who made the change.
    events: ({ lastOnHandChangeUnit }) =>
      lastOnHandChangeUnit?.map((unit) => ({ ...stockChange(unit), userid: unit.modifiedBy?.userID })),
  },
  {
    legend: 'delivery',
    none: 'noReceivingData',
    color: '#9be555',
    days: 'noReceivingDataSinceXDays',
    events: ({ lastReceivingUnit }) => lastReceivingUnit?.map(stockChange),
  },
  {
    legend: 'shelfAvailabilityScanHistory',
    none: 'noLastShelfAvailScanData',
    color: '#6a3500',
    days: 'noLastShelfAvailScanDataSinceXDays',
    events: ({ lastShelfAvailScanUnit }) =>
      lastShelfAvailScanUnit?.map(({ state, scanUserID }) => ({ time: state.eventTime, userid: scanUserID })),
  },
]

/**
 * Shared by sales, on-hand changes and deliveries, whose quantity sits in the same field.
 */
const stockChange = ({ state, lastOnHandAdjustmentQuantity }: NonNullable<PIHistory['lastSaleUnit']>[0]) => ({
  time: state.eventTime,
  amount: lastOnHandAdjustmentQuantity?.amount,
})

/** The item's events by kind. Clubs don't scan for missing items, so they have no such kind. */
export const activityOf = (history: PIHistory): ActivityKind[] =>
  sources
    .filter(({ legend }) => appScope.isKorvoOrTallis === 'Korvo' || legend !== 'shelfAvailabilityScanHistory')
    .map(({ events, days, title, ...look }) => {
      // A missing list counts as an empty one, so the kind is still returned, with its days but
      // without entries.
      const happened = events(history) ?? []
      return {
        ...look,
        title: title ?? look.legend,
        days: number(history[days]?.[0] as string | undefined),
        entries: happened.map(({ time, userid, amount }) => ({
          time: dateText(storeTime(time), 'MMM D, YYYY h:mm:ss A'),
          userid,
          amount: number(amount),
        })),
        latest: happened[0] && dot(happened[0], look.color),
      }
    })

/**
 * Splits the store's time for the chart: 09:30 on January 4, 2027 becomes "2027-01-04" and
 * "09:30:00". The amount "12" becomes 12, a missing one 0.
 */
const dot = ({ time, amount }: Event, color: string): ActivityChartPoint => ({
  color,
  date: storeTime(time).format('YYYY-MM-DD'),
  time: storeTime(time).format('HH:mm:ss'),
  qty: Number(amount ?? 0),
})

/** Undefined if no delivery is known. */
export function hoursSinceDelivery({ lastReceivingUnit }: PIHistory): number | undefined {
  const latest = lastReceivingUnit?.[0]
  // `true` keeps the fraction, so 5 hours and 30 minutes give 5.5 instead of 5. A time still ahead
  // gives a negative number.
  return latest && dayjs().diff(storeTime(latest.state.eventTime), 'hour', true)
}
