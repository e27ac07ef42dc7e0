import dayjs from 'dayjs'
import { daysBetween } from '@/core/formats/dates'
import type { ShownQuantity } from '@/core/formats/quantity'
import type { TextKey } from '@/core/text'
import {
  DAMAGED,
  EXPIRES_TODAY,
  LOOSE_ITEMS,
  SPLIT_PACK,
  VeskDataService,
  type CountryOfOriginOption,
} from '../services/vesk-data.service'
import type { MarkdownItem } from '../services/vesk-markdown-item.service'

/** The fields of the markdown form. A hidden field keeps its value for when it is shown again. */
interface MarkdownInput {
  quantity?: ShownQuantity
  markdownType: number
  itemLevel: number
  itemReason?: number
  countrySelected?: CountryOfOriginOption
  originalPackQty: ShownQuantity
  newPackQty: ShownQuantity
}

const defaults: Record<string, number | undefined> = {
  DAMAGE: DAMAGED,
  SPILTPACK: SPLIT_PACK,
  LOOSEITEM: LOOSE_ITEMS,
}

/** If the associate scanned a markdown label, the form starts with the reason of that markdown. */
export function firstInput({ configDetails, veskBarcodeData: label }: MarkdownItem): MarkdownInput {
  const usual = label ? label.reasonCode : defaults[configDetails.defaultMarkdownType ?? '']
  const isOffered = VeskDataService.markdownTypeOptions(configDetails).some(({ id }) => id === usual)
  return {
    quantity: 1,
    markdownType: isOffered ? usual! : EXPIRES_TODAY,
    itemLevel: label?.damageSeverityCode ?? 0,
    itemReason: label?.damageCode,
    countrySelected: VeskDataService.getCountryOfOriginOptions().find(
      ({ countryName, countryCode }) => label && [countryName, countryCode].includes(label.originCountry!),
    ),
    originalPackQty: label?.fullPackQuantity ?? '',
    newPackQty: label?.sellablePackQuantity ?? '',
  }
}

/**
 * The last day on which the item may be sold, such as "2027-01-31". A label expires in the registry 30 days after it.
 */
export const latestDate = ({ configDetails, veskBarcodeData: label }: MarkdownItem) =>
  dayOf(
    label?.expirationDate
      ? dayjs(label.expirationDate).subtract(30, 'day')
      : dayjs().add(configDetails.systemExpiryDateDamageAndSplitPack ?? 0, 'day'),
  )

const dayOf = (time: dayjs.Dayjs) => time.format('YYYY-MM-DD')

/**
 * The day until which the item is sold, unless the associate picks another. That is the latest day, or today if the
 * associate chose "Expires today" among several types.
 */
export function usualDate(markdownType: number, isChoice: boolean, latest: string) {
  const today = dayOf(dayjs())
  return markdownType === EXPIRES_TODAY && isChoice && today < latest ? today : latest
}

/** The first field that the chosen type requires and that is still empty. */
export function missingIn({ markdownType, ...input }: MarkdownInput): TextKey | undefined {
  if (markdownType === DAMAGED && input.itemReason === undefined) return 'reasonText'
  if (markdownType === LOOSE_ITEMS && !input.countrySelected) return 'countryOfOriginLabel'
  if (markdownType !== SPLIT_PACK) return
  if (input.originalPackQty === '') return 'originalPackQtyLbl'
  if (input.newPackQty === '') return 'newPackQtyLbl'
}

/** Counted from today: tomorrow is 1. */
export const daysUntil = (day: string) => daysBetween(undefined, day)
