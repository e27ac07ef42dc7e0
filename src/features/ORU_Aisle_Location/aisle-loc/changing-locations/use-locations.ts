import { computed } from 'vue'
import type { ForChange } from '@/back-end/operation'
import type { Screen } from '@/core/screens/screen'
import type { TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import type { AisleLocation } from '../aisle-location'
import type { IndicatorOptions } from '../al-indicator.vue'
import { actsOn, menuByRole } from './location-acts'
import { knowsRole } from './user-role'

interface ListedLocations {
  kind: 'aisle' | 'section'
  load: (purpose?: ForChange) => Promise<AisleLocation[]>
  whenFailed: (failure: unknown) => void
  /** For whoever helps when the associate's role cannot be had. */
  supportId: TextKey
  indicatorOf: (location: AisleLocation) => IndicatorOptions
  /** So long the back end still lists what was removed, in milliseconds. */
  lag?: number
}

/** The aisles of a zone or the sections of an aisle, and what the associate's role allows with them. */
export function useLocations(
  screen: Screen,
  { kind, load, whenFailed, supportId, indicatorOf, lag }: ListedLocations,
) {
  const list = useAnswer(screen, {
    ask: () => load(),
    whenAnswered: () => void knowsRole(screen, supportId),
    whenFailed,
  })
  void list.ask()

  const lookAgain = () => (lag ? setTimeout(list.askAgain, lag) : list.askAgain())
  const acts = actsOn({ kind, indicatorOf, load, lookAgain })
  return { list, menu: computed(() => menuByRole(acts)) }
}
