import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { CountedItem } from '../../../common/counted-items'
import type { InvAudit } from '../../../common/inventory-audit.constant'
import type { Count } from '../../../services/adapters/annualAudit-adapter.service'

/** One of an item's two counts, or a new one where the screen takes that. */
export type Side = 'first' | 'second' | 'new'

/** Why the store's count holds, where the service came to another one. */
export type Reason = keyof typeof InvAudit.VoidStatus

interface Choice {
  side: Side
  reason?: Reason
  /** As typed. */
  newCount?: ShownQuantity
}

/** The items of a task that was counted twice, and which count the associate takes to be right where they differ. */
export function useDifferences(differs: (item: CountedItem) => boolean) {
  const all = shallowRef<readonly CountedItem[]>([])
  const shown = computed(() => all.value.filter(differs))
  const choices = shallowReactive(new Map<string, Choice>())
  const choiceOf = (item: CountedItem) => choices.get(keyOf(item))

  const choose = (item: CountedItem, side: Side, more?: Omit<Choice, 'side'>) =>
    void choices.set(keyOf(item), { side, ...more })

  /** Takes a choice back, if it was this one. */
  const drop = (item: CountedItem, side: Side) => choiceOf(item)?.side === side && choices.delete(keyOf(item))

  return reactive({
    all,
    shown,
    isComplete: computed(() => shown.value.length > 0 && shown.value.every(choiceOf)),
    choiceOf,
    choose,
    drop,
    toggle(item: CountedItem, side: Side) {
      if (!drop(item, side)) choose(item, side)
    },
    /** The count that is to hold. An empty new one is none. */
    chosenCount(item: CountedItem, kind: keyof Count = 'inventoryCount'): number | undefined {
      const { side, newCount } = choiceOf(item) ?? {}
      return side === 'new' ? quantityOf(newCount) : side && item[side][kind]
    },
  })
}

/** Fresh items are counted place by place. */
const keyOf = ({ gtin, location }: CountedItem) => `${gtin} ${location}`

export type Differences = ReturnType<typeof useDifferences>
