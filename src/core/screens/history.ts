import { computed, shallowRef } from 'vue'
import type { Params, Place, Screen, StateDefinition } from './screen'

/** One entry of the app's history: a state, its parameters, and its screens while they are alive. */
export interface Entry {
  readonly definition: StateDefinition
  readonly params: Params
  /** The screen, preceded by its parent screens if it has any. Empty while the screen is not alive. */
  screens: Screen[]
}

/** The screens that the associate has come through. The last entry is the screen in front. */
export const history = shallowRef<readonly Entry[]>([])
export const front = computed(() => history.value[history.value.length - 1])
export const behind = computed(() => history.value[history.value.length - 2])

export const placeOf = (entry: Entry | undefined): Place | undefined =>
  entry && { state: entry.definition.state, params: entry.params }

/** Remembers the screen in front. The returned function tells whether the associate has left it since. */
export function whetherLeft(): () => boolean {
  const entry = front.value
  return () => entry !== front.value
}
