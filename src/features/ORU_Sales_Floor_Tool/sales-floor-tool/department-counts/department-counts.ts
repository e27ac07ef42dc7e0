import { computed, toRaw } from 'vue'
import type { Screen } from '@/core/screens/screen'
import type { TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer, type Answer, type Question } from '@/kit/ask-back-end'
import { ActivityServices } from '../../services/activity.service'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'

type Fits = (onSalesFloor: boolean, inBackroom: boolean) => boolean

/** The counts of a department, as the store has them. */
export function useDepartmentCounts(
  screen: Screen,
  dept = 'all',
  told: Pick<Question<[], ItemCountDetails[]>, 'whenAnswered'> & { whyFailed: () => TextKey },
) {
  async function read() {
    const call = ActivityServices.GetActivityItemList({
      user: user.getUser(),
      allDepts: dept === 'all',
      depts: dept.split(','),
    })
    // A reply never changes, and making a thousand items reactive is slow on an old device.
    return toRaw(await call)
  }

  const items: Answer<[], ItemCountDetails[]> = useAnswer(screen, {
    ask: read,
    whenAnswered: told.whenAnswered,
    // The earlier list still shows.
    whyFailed: () => (items.answer ? 'listIsOld' : told.whyFailed()),
  })

  const counted = (fits: Fits) =>
    computed(() =>
      (items.answer ?? []).filter(({ salesFloor, backroom }) =>
        fits(salesFloor.isCounted, backroom.isCounted),
      ),
    )

  return {
    items,
    /** Called before counts are changed. It also refreshes the list on the screen. */
    readAgain: async () => (items.answer = await read()),
    toCountOnSalesFloor: counted((onSalesFloor) => !onSalesFloor),
    notStarted: counted((onSalesFloor, inBackroom) => !onSalesFloor && !inBackroom),
    started: counted((onSalesFloor, inBackroom) => onSalesFloor || inBackroom),
    halfDone: counted((onSalesFloor, inBackroom) => onSalesFloor !== inBackroom),
    notDone: counted((onSalesFloor, inBackroom) => !onSalesFloor || !inBackroom),
    done: counted((onSalesFloor, inBackroom) => onSalesFloor && inBackroom),
  }
}
