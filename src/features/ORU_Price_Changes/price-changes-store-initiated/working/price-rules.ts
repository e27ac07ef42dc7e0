import dayjs from 'dayjs'
import { dateText } from '@/core/formats/dates'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { PriceLimits } from '../../services/adapters/price-changes-store-initiated-adapter.service'
import { tellFailure } from '../../services/telling'

const TOAST_MS = 3000

/** Whether an item may be sold at this price. If not, tells the associate why. */
export function isPriceAllowed(
  price: number | undefined,
  { minPrice, maxPrice }: PriceLimits,
  currentPrice?: number,
): price is number {
  if (price === undefined) {
    tellFailure('pleaseEnterValidPrice', TOAST_MS)
    return false
  }
  if (price < Number(minPrice)) {
    const atLeast = text('newPriceMustBeAtLeastMessage', { '<minPrice>': minPrice })
    const msg = `${atLeast} ${text('toDisposePleaseUseMarkdownToZeroApp')}`
    void $kvBasicPopup.show({ title: text('pleaseEnterValidPrice'), msg })
    return false
  }
  // The current price may be above a limit that was lowered later.
  if (price <= Number(maxPrice) || price === currentPrice) return true
  $kvToastr.error(text('newPriceCannotBeMoreThanMessage', { '<maxPrice>': maxPrice }), TOAST_MS)
  return false
}

/**
 * The first and last day of a temporary price, such as "2027-01-08". An empty text means that there is no last day.
 */
export interface Period {
  start: string
  end: string
}

const MOST_DAYS = 30

/** Whether a temporary price may last that long. If not, tells the associate why. */
export function isPeriodAllowed({ start, end }: Period): boolean {
  const latest = dayOf(dayjs(start).add(MOST_DAYS, 'day'))
  const today = dayOf(dayjs())
  if (!end) tellFailure('pleaseEnterValidEndDate', TOAST_MS)
  else if (end <= start || end < today)
    $kvToastr.error(
      text('newDateCannotBeBeforeStartDateMessage', {
        '<startDate>': dateText(end <= start ? start : today, 'MM-DD-YYYY'),
      }),
      TOAST_MS,
    )
  else if (end > latest)
    $kvToastr.error(
      text('newDateCannotBeAfterMaxDateMessage', { '<maxDate>': dateText(latest, 'MM-DD-YYYY') }),
      TOAST_MS,
    )
  else return true
  return false
}

export const dayOf = (time: dayjs.Dayjs) => (time.isValid() ? time.format('YYYY-MM-DD') : '')

/** Formats a day for requests. Returns undefined for an empty one. */
export const sentDay = (day: string) => (day ? dateText(day, 'MM-DD-YYYY') : undefined)
