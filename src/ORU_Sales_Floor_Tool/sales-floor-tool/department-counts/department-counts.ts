/*
 * Holds two lists fetched from the store, items and bins, and derives the filtered views of the
 * items from them. Both fetches run through load, which fills the list it is given or raises
 * hasFailed, a flag the two share. The derived lists recompute when items is replaced as a whole,
 * because a shallowRef does not notice changes inside the array.
 */
import { computed, ref, shallowRef, toRaw, type ShallowRef } from 'vue'
import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { ActivityServices } from '../../services/activity.service'
import type { CountBinToAudit, ItemCountDetails } from '../../services/adapters/activity-adapter.service'
import { logged } from './count-calls'

type Fits = (onSalesFloor: boolean, inBackroom: boolean) => boolean

/** What the store says of a department's counts. A list is missing until the store has answered. */
export function useDepartmentCounts(dept = 'all') {
  const items = shallowRef<ItemCountDetails[]>()
  const bins = shallowRef<CountBinToAudit[]>()
  const hasFailed = ref(false)
  // The latest call for each list, keyed by the ref itself, so that an older answer arriving late
  // cannot overwrite a newer one.
  const newest = new Map<unknown, Promise<unknown>>()

  async function load<T>(list: ShallowRef<T[] | undefined>, call: Promise<T[]>, errorKey: string) {
    newest.set(list, call)
    hasFailed.value = false
    try {
      const answer = await call
      // Nothing changes within an answer, and a thousand watched items take an old device a while.
      if (newest.get(list) === call) list.value = toRaw(answer)
    } catch (failure) {
      // A superseded call fails silently, since the newer one decides what is shown.
      if (newest.get(list) !== call) return
      hasFailed.value = true
      if (!wasCancelled(failure)) $kvToastr.success(text(errorKey), 5000)
    }
  }

  // Before the first answer this gives an empty list, so only items itself tells "not loaded" from
  // "nothing fits".
  const counted = (fits: Fits) =>
    computed(() =>
      (items.value ?? []).filter(({ salesFloor, backroom }) =>
        fits(salesFloor.isCounted, backroom.isCounted),
      ),
    )

  return {
    items,
    bins,
    hasFailed,
    // With dept "13,14" the call asks for depts ["13", "14"]; with "all", allDepts is true.
    loadItems: (errorKey: string) =>
      load(
        items,
        ActivityServices.GetActivityItemList({
          user: user.getUser(),
          allDepts: dept === 'all',
          depts: dept.split(','),
        }),
        errorKey,
      ),
    loadBins: () => load(bins, logged(ActivityServices.GetActivityBinList, { deptNbr: dept }), 'errBinList'),

    toCountOnSalesFloor: counted((onSalesFloor) => !onSalesFloor),
    notStarted: counted((onSalesFloor, inBackroom) => !onSalesFloor && !inBackroom),
    started: counted((onSalesFloor, inBackroom) => onSalesFloor || inBackroom),
    halfDone: counted((onSalesFloor, inBackroom) => onSalesFloor !== inBackroom),
    notDone: counted((onSalesFloor, inBackroom) => !onSalesFloor || !inBackroom),
    done: counted((onSalesFloor, inBackroom) => onSalesFloor && inBackroom),
  }
}
