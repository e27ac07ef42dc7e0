import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { ComparedItemInfo } from '../../../common/counted-items'
import type { InvAudit } from '../../../common/inventory-audit.constant'
import type { Count } from '../../../services/adapters/annualAudit-adapter.service'

/** The count that the associate chooses. Some screens also take a new one. */
export type Side = 'first' | 'second' | 'new'

/** Why the store's count holds instead of the service's. */
export type Reason = keyof typeof InvAudit.VoidStatus

interface Choice {
  side: Side
  reason?: Reason
  /** The new count, as typed. */
  newCount?: ShownQuantity
}

/** The items of a task that was counted twice. Where the counts differ, the associate chooses the right one. */
export function useDifferences(differs: (item: ComparedItemInfo) => boolean) {
  const all = shallowRef<readonly ComparedItemInfo[]>([])
  const shown = computed(() => all.value.filter(differs))
  const choices = shallowReactive(new Map<string, Choice>())
  const choiceOf = (item: ComparedItemInfo) => choices.get(keyOf(item))

  const choose = (item: ComparedItemInfo, side: Side, more?: Omit<Choice, 'side'>) =>
    void choices.set(keyOf(item), { side, ...more })

  /** Removes a choice if it is this one. */
  const drop = (item: ComparedItemInfo, side: Side) =>
    choiceOf(item)?.side === side && choices.delete(keyOf(item))

  return reactive({
    all,
    shown,
    isComplete: computed(() => shown.value.length > 0 && shown.value.every(choiceOf)),
    choiceOf,
    choose,
    drop,
    toggle(item: ComparedItemInfo, side: Side) {
      if (!drop(item, side)) choose(item, side)
    },
    /** The chosen count. Undefined if nothing is chosen, or if the field for a new count is empty. */
    chosenCount(item: ComparedItemInfo, kind: keyof Count = 'inventoryCount'): number | undefined {
      const { side, newCount } = choiceOf(item) ?? {}
      return side === 'new' ? quantityOf(newCount) : side && item[side][kind]
    },
  })
}

/** Fresh items are counted separately at each place, so the place is part of the key. */
const keyOf = ({ gtin, location }: ComparedItemInfo) => `${gtin} ${location}`

export type Differences = ReturnType<typeof useDifferences>
