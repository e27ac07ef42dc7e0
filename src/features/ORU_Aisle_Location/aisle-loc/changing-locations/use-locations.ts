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
  /** A code for support, shown if the associate's role can't be loaded. */
  supportId: TextKey
  indicatorOf: (location: AisleLocation) => IndicatorOptions
  /** For this many milliseconds, the back end may still list a removed location. */
  lag?: number
}

/** The aisles of a zone or the sections of an aisle, with the actions that the associate's role allows. */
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
