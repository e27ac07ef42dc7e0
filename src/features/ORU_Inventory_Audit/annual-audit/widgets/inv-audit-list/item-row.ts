import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { highestQuantity, typedNumber, type ShownQuantity } from '@/core/formats/quantity'
import { text, type TextKey } from '@/core/text'
import { whyNoQuantity } from '@/kit/quantity/refused-entry'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import type { AuditItemRecord } from '../../../common/item-lookup/audit-item'
import { refuse } from '../../../common/refuse'
import type { ComparedItem } from '../../../services/adapters/annualAudit-adapter.service'

/** An item of a task. In a recount, it also has its two former counts. */
export type TaskItem = Partial<Omit<AuditItemRecord, 'type'> & ComparedItem> & { upc: number }

/** An item of a list, with a count that the associate can type. */
export interface ItemRow<Item = TaskItem> {
  readonly item: Item
  /** The count before the associate changed it. */
  readonly original: number | ''
  /** The count in eaches, as typed. Empty until the item is counted. */
  count: ShownQuantity
  /** The count that returns if the associate empties the field and leaves it. */
  formerCount: ShownQuantity
}

export const MOST = highestQuantity()

export const newRow = <Item = TaskItem>(item: Item, original: number | '' = ''): ItemRow<Item> =>
  shallowReactive({ item, original, count: original, formerCount: original })

type Count = Pick<ItemRow, 'count'>
type TypedCount = Pick<ItemRow, 'original' | 'count' | 'formerCount'>

/** The count as a whole number from 0 to 9999, or undefined if the field has anything else. */
export function countOf({ count }: Count): number | undefined {
  const quantity = typedNumber(count)
  return Number.isInteger(quantity) && quantity! <= MOST ? quantity : undefined
}

/** The count that applies once the associate leaves the field. */
const entered = ({ count, formerCount }: TypedCount) => (count === '' ? formerCount : count)

/** Whether the associate typed another count. Emptying the field doesn't change the count. */
export function isChanged(row: TypedCount) {
  const count = entered(row)
  return count !== '' && count !== row.original && typedNumber(count) !== row.original
}

/** Says beside a field why its count is refused. */
export const whyWrong = ({ count }: Count) =>
  [text('invalidQtyTxt'), whyNoQuantity(count)].filter(Boolean).join(': ')

/** Says so in a message. */
export function refuseCount({ count }: Count, message: TextKey = 'invalidQtyTxt') {
  const why = whyNoQuantity(count)
  refuse(message, why && `\n${why}`, 5000)
}

export const isWrong = (row: TypedCount) => isChanged(row) && countOf({ count: entered(row) }) === undefined

/** Applies what was typed in a row. */
export const settle = (row: TypedCount) => setCount(row, entered(row))

export function setCount(row: Omit<TypedCount, 'original'>, count: ShownQuantity) {
  row.count = row.formerCount = count
}

/** The items of a task. The item that was counted last is on top. A recount shows only the items that differ. */
export function useItemRows(isRecount = false) {
  const all = shallowRef<readonly ItemRow[]>([])
  const shown = computed(() => all.value.filter(({ item }) => !isRecount || item.type === 'Mismatch'))

  return reactive({
    all,
    shown,
    /** The sum of all counts, in eaches. */
    total: computed(() => shown.value.reduce((sum, row) => sum + (countOf(row) ?? 0), 0)),
    /** The number of items without a valid count. The counts can't be submitted before it is 0. */
    missing: computed(() => shown.value.filter((row) => countOf(row) === undefined).length),

    /** Finds the row of an item. A recount may list several UPCs of one chain, so the scanned UPC comes first. */
    find(upc: number, scanned = upc) {
      const chain = shown.value.filter(({ item }) => item.upc === upc)
      return chain.find(({ item }) => item.gtin === $invAuditUtil.withCheckDigit(scanned)) ?? chain[0]
    },

    /** Adds a scan to a count. If the count is at its maximum or invalid, the scan is refused with a message. */
    add(row: ItemRow, eaches: number) {
      settle(row)
      const count = countOf(row)
      if (row.count !== '' && count === undefined) return refuse('errFixInvalidCountQty', '', 2000)
      if (count === MOST) return refuse('errMoreThanMax', '', 2000)
      setCount(row, (count ?? 0) + eaches)
      all.value = [row, ...all.value.filter((other) => other !== row)]
    },

    drop(row: ItemRow) {
      all.value = all.value.filter((other) => other !== row)
    },
  })
}

export type ItemRows = ReturnType<typeof useItemRows>
