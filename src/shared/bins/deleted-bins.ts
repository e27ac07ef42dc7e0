import type { Ref } from 'vue'
import { wasCancelled, wasOffline } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { tellNews } from '@/kit/still-true'
import { binSelectionOf, type ListedBin } from './bin-selection'
import type { NamedBin } from './binned'
import { findBin } from './find-bins'

/** Tells why the back end has refused to put something into a bin. A colleague may have deleted the bin. */
export async function tellNotTaken(bin: NamedBin, failure: unknown, tellFailure: () => unknown) {
  const isAnswered = !wasCancelled(failure) && !wasOffline(failure)
  if (isAnswered && (await areDeleted([bin]))[0]) tellDeleted([bin])
  else tellFailure()
}

/**
 * Call this if no bin has the scanned label. Listed bins that a colleague has deleted leave the list, and the associate
 * is told. Returns whether there were any. Only for short lists, as each bin is looked up.
 */
export async function dropDeleted(
  screen: Screen,
  bins: Ref<readonly ListedBin[] | undefined>,
): Promise<boolean> {
  const listed = (bins.value ?? []).flatMap((one) => binSelectionOf(one) ?? [])
  const isDeleted = await areDeleted(listed)
  const deleted = listed.filter((_, place) => isDeleted[place])
  if (!deleted.length) return false
  tellDeleted(deleted)
  const isLeft = (one: ListedBin) => !deleted.some(({ sgln }) => sgln === binSelectionOf(one)?.sgln)
  bins.value = bins.value!.filter(isLeft)
  if (!bins.value.length && screen.inFront) void screens.back()
  return true
}

const areDeleted = (bins: readonly NamedBin[]): Promise<boolean[]> =>
  $oruLoading.during(Promise.all(bins.map(async ({ sgln }) => !(await findBin(sgln)).length))).catch(() => [])

const tellDeleted = (bins: readonly NamedBin[]) =>
  void tellNews(bins.map(({ bin }) => text('binGone', { '^^^': bin })).join('\n'))
