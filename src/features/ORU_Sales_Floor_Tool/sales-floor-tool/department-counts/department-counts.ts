import { computed, toRaw } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer, type Answer, type Question } from '@/kit/ask-back-end'
import { ActivityServices } from '../../services/activity.service'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'

type Fits = (onSalesFloor: boolean, inBackroom: boolean) => boolean

/** What the store says of a department's counts. */
export function useDepartmentCounts(
  screen: Screen,
  dept = 'all',
  told: Pick<Question<[], ItemCountDetails[]>, 'whenAnswered'> & { whenFailed: () => TextKey },
) {
  const items: Answer<[], ItemCountDetails[]> = useAnswer(screen, {
    ask: async () => {
      const call = ActivityServices.GetActivityItemList({
        user: user.getUser(),
        allDepts: dept === 'all',
        depts: dept.split(','),
      })
      // Nothing changes within an answer, and a thousand watched items take an old device a while.
      return toRaw(await call)
    },
    whenAnswered: told.whenAnswered,
    // Of an old list the page says so: the associate may just be reading what became of their count.
    whenFailed: () => (items.answer ? undefined : told.whenFailed()),
  })

  const counted = (fits: Fits) =>
    computed(() =>
      (items.answer ?? []).filter(({ salesFloor, backroom }) =>
        fits(salesFloor.isCounted, backroom.isCounted),
      ),
    )

  return {
    items,
    /** Said over a list that could not be had anew. */
    isOld: computed(() => (items.hasFailed && items.answer ? text('listIsOld') : undefined)),
    toCountOnSalesFloor: counted((onSalesFloor) => !onSalesFloor),
    notStarted: counted((onSalesFloor, inBackroom) => !onSalesFloor && !inBackroom),
    started: counted((onSalesFloor, inBackroom) => onSalesFloor || inBackroom),
    halfDone: counted((onSalesFloor, inBackroom) => onSalesFloor !== inBackroom),
    notDone: counted((onSalesFloor, inBackroom) => !onSalesFloor || !inBackroom),
    done: counted((onSalesFloor, inBackroom) => onSalesFloor && inBackroom),
  }
}
