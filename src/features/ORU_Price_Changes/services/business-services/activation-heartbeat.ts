/*
 * Polls the back end for the progress of an activation and shows the percentage in the loading
 * title. The loop updates a reactive object that the title reads, so each poll can change the
 * text. It ends on completion, on a standstill or on an error, which becomes "failed".
 */
import { reactive } from 'vue'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvServiceManager } from '@/core/requests-under-way'
import { text } from '@/core/text'
import { toldOfPrices } from '../telling'
import { PriceChangesActivitiesWebService } from '../web-services/price-changes-activities.web-service'

const POLL_MS = 4000
const MOST_POLLS_WITHOUT_PROGRESS = 5

/** Checks the progress of an activation that got no reply, until it is complete or makes no more progress. */
export async function checkPendingPriceChangeCount(
  itemNumber: string,
): Promise<'completed' | 'noProgress' | 'failed'> {
  const progress = reactive({ percent: 0, idlePolls: 0 })
  const title = () => `${text('activating')}${'.'.repeat(progress.idlePolls)} (${progress.percent}%)`
  try {
    return await $oruLoading.during(poll(itemNumber, progress), { title, isChange: true })
  } catch {
    return 'failed'
  }
}

async function poll(itemNumber: string, progress: { percent: number; idlePolls: number }) {
  for (;;) {
    const wanted = { itemNumber }
    const { isCompleted, pending, total } = await toldOfPrices(
      PriceChangesActivitiesWebService.checkPendingPriceChangeCount,
      wanted,
      wanted,
    )
    if (isCompleted) return 'completed'
    // With 10 of 40 pending, this is 75. Without a total, the old value stays and the poll counts
    // as idle.
    const percent = total ? 100 - Math.round((100 * pending) / total) : progress.percent
    // A change too small for the rounded percentage counts as idle, such as 997 pending of 1000.
    // The first poll is idle if it finds 0 percent.
    progress.idlePolls = percent === progress.percent ? progress.idlePolls + 1 : 0
    progress.percent = percent
    if (progress.idlePolls === MOST_POLLS_WITHOUT_PROGRESS) return 'noProgress'
    await $kvServiceManager.orCancelled(new Promise((resolve) => setTimeout(resolve, POLL_MS)))
  }
}
