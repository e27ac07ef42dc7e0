import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import type { CountedItem } from '../../../common/counted-items'
import type { InvAudit } from '../../../common/inventory-audit.constant'

/** One of an item's two counts. */
export type Side = 'first' | 'second'

/** Why the store's count holds, where the service came to another one. */
export type Reason = keyof typeof InvAudit.VoidStatus

interface Choice {
  side: Side
  reason?: Reason
}

/** The items of a task that was counted twice, and which count the associate takes to be right where they differ. */
export function useDifferences(differs: (item: CountedItem) => boolean) {
  const all = shallowRef<readonly CountedItem[]>([])
  const shown = computed(() => all.value.filter(differs))
  const choices = shallowReactive(new Map<number, Choice>())
  const choiceOf = ({ gtin }: CountedItem) => choices.get(gtin)

  const choose = ({ gtin }: CountedItem, side: Side, reason?: Reason) =>
    void choices.set(gtin, { side, reason })

  /** Takes a choice back, if it was this one. */
  const drop = (item: CountedItem, side: Side) => choiceOf(item)?.side === side && choices.delete(item.gtin)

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
    /** The count that is to hold. */
    chosenCount: (item: CountedItem) => item[choiceOf(item)!.side].inventoryCount!,
  })
}

export type Differences = ReturnType<typeof useDifferences>
