import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { quantityKeys } from '@/kit/quantity/quantity'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import type { AuditItemRecord } from '../../../common/item-lookup/audit-item'
import { refuse } from '../../../common/refuse'
import type { ComparedItem } from '../../../services/adapters/annualAudit-adapter.service'

/** An item of a task. One that is recounted has its two former counts. */
export type TaskItem = Partial<Omit<AuditItemRecord, 'type'> & ComparedItem> & { upc: number }

/** An item whose count can be typed. */
export interface ItemRow<Item = TaskItem> {
  readonly item: Item
  /** Its count before it was typed over. */
  readonly original: number | ''
  /** Eaches, as typed. Empty until they are counted. */
  count: ShownQuantity
  /** What an emptied field goes back to, unless something else is typed. */
  formerCount: ShownQuantity
}

export const MOST = 9999

/** One digit more than a count has, so that what is too long shows as it was typed. */
export const countKeys = quantityKeys(5)

export const newRow = <Item = TaskItem>(item: Item, original: number | '' = ''): ItemRow<Item> =>
  shallowReactive({ item, original, count: original, formerCount: original })

type Count = Pick<ItemRow, 'count'>
type TypedCount = Pick<ItemRow, 'original' | 'count' | 'formerCount'>

/** Counts are whole numbers from 0 to 9999. Anything else is none. */
export function countOf({ count }: Count): number | undefined {
  const quantity = quantityOf(count)
  return Number.isInteger(quantity) && quantity! >= 0 && quantity! <= MOST ? quantity : undefined
}

/** What counts once the field is left. */
const entered = ({ count, formerCount }: TypedCount) => (count === '' ? formerCount : count)

/** Whether another count was typed. Nobody counts by emptying a field. */
export const isChanged = (row: TypedCount) => entered(row) !== '' && Number(entered(row)) !== row.original

export const isWrong = (row: TypedCount) => isChanged(row) && countOf({ count: entered(row) }) === undefined

/** Ends the typing in a row. */
export const settle = (row: TypedCount) => setCount(row, entered(row))

export function setCount(row: Omit<TypedCount, 'original'>, count: ShownQuantity) {
  row.count = row.formerCount = count
}

/** The items of a task, the one counted last on top. In a recount only those that differ are counted. */
export function useItemRows(isRecount = false) {
  const all = shallowRef<readonly ItemRow[]>([])
  const shown = computed(() => all.value.filter(({ item }) => !isRecount || item.type === 'Mismatch'))

  return reactive({
    all,
    shown,
    /** In eaches. */
    total: computed(() => shown.value.reduce((sum, row) => sum + (countOf(row) ?? 0), 0)),
    /** How many keep everything from being submitted. */
    missing: computed(() => shown.value.filter((row) => countOf(row) === undefined).length),

    /** The row of an item. A recount may list several UPCs of its chain: then that of the one that was scanned. */
    find(upc: number, scanned = upc) {
      const chain = shown.value.filter(({ item }) => item.upc === upc)
      return chain.find(({ item }) => item.gtin === $invAuditUtil.withCheckDigit(scanned)) ?? chain[0]
    },

    /** Adds what was scanned. A count that is full or wrong takes nothing more, and the associate hears of it. */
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
