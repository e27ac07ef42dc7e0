/*
 * Turns the back end's answer about pending work into a reactive tree of retail groups, sections
 * and items, and takes items out of it once their price is active. Reading goes from the group
 * through sectionsOf down to readItem, which converts sent texts into numbers and flags. takeOut
 * later changes that same tree in place, so it must be given the object that readPendingExceptions
 * returned for the screen to follow.
 */
import { reactive } from 'vue'
import { list } from '@/back-end/adapters/base'
import { padLeft } from '@/core/formats/helpers'
import { quantityOf } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import type { SentException, SentExceptions } from './price-changes-activities-adapter.service'
import { wholeNumber } from './price-changes-locations-adapter.service'

/** The pending work of an aisle, by retail group and then by section. Each retail group has its own label. */
export interface PendingExceptionList {
  retailGroups: PendingExceptionRetailGroup[]
  /** The number of items in each tab. */
  counts: { preWork: number; print: number }
}

export interface PendingExceptionRetailGroup {
  id: string
  description: string
  modularSections: PendingExceptionModularSection[]
  readonly exceptionCount: number
  hasLatePriceChange: boolean
}

export interface PendingExceptionModularSection {
  /** Identifies the section within its group, because section numbers repeat. */
  key: string
  modularDescription?: string
  /** The place of the section, such as "A12-3". */
  fullId: string
  items: PendingExceptionItem[]
  hasLatePriceChange: boolean
  /** Whether the associate has ticked the section. */
  selected: boolean
  expanded: boolean
}

/**
 * The three omitted fields are sent in another form: the quantities become numbers, and salesFloor
 * is reduced to places.
 */
export interface PendingExceptionItem extends Omit<
  SentException,
  'onHandQuantity' | 'priceChangeQuantity' | 'salesFloor'
> {
  retailGroupDescription: string
  onHandQuantity: number
  priceChangeQuantity: number
  isCrossReference: boolean
  isLate: boolean
  /** The places on the shelf, such as "0005-0012-0001". */
  places: string[]
  exceptionDescription: TextKey
}

export function readPendingExceptions(
  { retailGroups, priceChangeScreenBatchCount: counts = {} }: SentExceptions,
  groupNames: Record<string, string>,
): PendingExceptionList {
  return reactive({
    retailGroups: list(retailGroups).map((group) => {
      const description = retailGroupName(group.id, groupNames)
      const modularSections = sectionsOf(group, description)
      return {
        id: group.id,
        description,
        modularSections,
        // Computed on each read, so it stays right after takeOut without being updated. Sections
        // with 2 and 3 items give 5. Copying the group with a spread would freeze the number.
        get exceptionCount() {
          return this.modularSections.reduce((sum, { items }) => sum + items.length, 0)
        },
        hasLatePriceChange: modularSections.some(({ hasLatePriceChange }) => hasLatePriceChange),
      }
    }),
    counts: {
      preWork: wholeNumber(counts.countTabBatchCount) + wholeNumber(counts.scountTabBatchCount),
      print: wholeNumber(counts.printTabBatchCount),
    },
  })
}

export const itemsIn = ({ retailGroups }: PendingExceptionList) =>
  retailGroups.flatMap(({ modularSections }) => modularSections.flatMap(({ items }) => items))

type PriceChangeId = Pick<PendingExceptionItem, 'itemNumber' | 'workType' | 'priceChangeId'>

/** Removes an item whose price is active, and any section or group that is empty then. */
export function takeOut(list: PendingExceptionList, active: PriceChangeId) {
  // All three must match, because one item number can have several kinds of work.
  const isActive = (item: PriceChangeId) =>
    item.itemNumber === active.itemNumber &&
    item.workType === active.workType &&
    item.priceChangeId === active.priceChangeId
  for (const group of list.retailGroups) {
    for (const section of group.modularSections) {
      const left = section.items.filter((item) => !isActive(item))
      // Lowers the count by what was really removed: if 2 of 5 items match, 3 are left and print
      // drops by 2. If nothing matches, it stays the same.
      list.counts.print -= section.items.length - left.length
      section.items = left
    }
    // Empty sections must go first, because the groups are then judged by whether they have any
    // sections left.
    group.modularSections = group.modularSections.filter(({ items }) => items.length)
  }
  list.retailGroups = list.retailGroups.filter(({ modularSections }) => modularSections.length)
}

export const retailGroupName = (id: string | undefined, names: Record<string, string>) =>
  names[id ?? ''] ?? text('unknownRetailGroup')

type Group = Exclude<SentExceptions['retailGroups'], undefined | unknown[]>

function sectionsOf(group: Group, retailGroupDescription: string): PendingExceptionModularSection[] {
  // A group without aisle sections stands in for its own single section, so its categories are
  // read directly from it.
  const aisleSections = group.aisleSections ? list(group.aisleSections) : [group]
  return aisleSections.flatMap(({ zone, aisle, section, modularCategories }) =>
    list(modularCategories).flatMap((category) =>
      list(category.modularSections).map((modular) => {
        const modularId = `${fourDigits(category.id)}-${fourDigits(modular.id)}`
        // Zone "A", aisle "12" and section "3" give "A12-3". Without aisle sections, category "12"
        // and section "3" give "0012-0003".
        const fullId = group.aisleSections ? `${zone ?? ''}${aisle ?? ''}-${section ?? ''}` : modularId
        const items = list(modular.items).map((item) => ({ ...readItem(item), retailGroupDescription }))
        return {
          key: `${fullId} ${modularId}`,
          modularDescription: category.description,
          fullId,
          items,
          hasLatePriceChange: items.some(({ isLate, workType }) => isLate && workType === 'PC'),
          selected: false,
          expanded: false,
        }
      }),
    ),
  )
}

function readItem({
  salesFloor,
  ...item
}: SentException): Omit<PendingExceptionItem, 'retailGroupDescription'> {
  const prime = item.crossReferencePrimeItemNumber
  // A missing number and one made of zeros, such as "0000", both mean that there is no prime item.
  const isCrossReference = Number(prime ?? 0) !== 0
  // In these two states a cross-reference takes over the prime's number, and takeOut compares with
  // that number.
  const isToCount = ['PENDINGPICOUNTING', 'PENDINGTOCOUNT'].includes(item.priceChangeStatus ?? '')
  return {
    ...item,
    // For a count, this must be the prime item.
    itemNumber: isToCount && isCrossReference ? prime! : item.itemNumber,
    isCrossReference,
    isLate: item.lateException === 'true',
    countReason: item.countReason?.replace(/\s/g, ''),
    onHandQuantity: quantityOf(item.onHandQuantity) ?? 0,
    priceChangeQuantity: quantityOf(item.priceChangeQuantity) ?? 0,
    places: list(salesFloor?.modularLocations).map((place) =>
      [place.categoryNumber, place.sectionNumber, place.positionNumber].map(fourDigits).join('-'),
    ),
    exceptionDescription: describe(item),
  }
}

const fourDigits = (number = '0') => padLeft(number, 4, '0')

/**
 * For "LC" the label reason decides, for other work the type itself. Unknown values get a general
 * text instead of failing.
 */
function describe({ workType, labelReason = '' }: SentException): TextKey {
  if (workType === 'LC') return labelChanges[labelReason] ?? 'labelChange'
  return descriptions[workType] ?? 'unknownWorkType'
}

const descriptions: Record<string, TextKey> = {
  JE: 'clearanceReview',
  PC: 'priceChange',
  ME: 'expiredTempPriceAction',
  AE: 'approvedTempPriceAction',
  DI: 'finalMarkdown',
}

/**
 * The two keys differ only in spaces and underscores but lead to different texts, so the reason
 * must not be normalized before the lookup.
 */
const labelChanges: Record<string, TextKey> = {
  'TAB PRICE CHANGE': 'priceChange',
  TAB_PRICE_CHANGE: 'tab',
}
