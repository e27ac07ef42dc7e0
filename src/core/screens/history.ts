import { computed, shallowRef } from 'vue'
import type { Params, Place, Screen, StateDefinition } from './screen'

/** One stop on the way back: a state, its parameters, and its screens while they are alive. */
export interface Entry {
  readonly definition: StateDefinition
  readonly params: Params
  /** The screen, after those whose pages frame it. Empty while it is not alive. */
  screens: Screen[]
}

/** The way that the associate came, up to the screen in front. */
export const history = shallowRef<readonly Entry[]>([])
export const front = computed(() => history.value[history.value.length - 1])
export const behind = computed(() => history.value[history.value.length - 2])

export const placeOf = (entry: Entry | undefined): Place | undefined =>
  entry && { state: entry.definition.state, params: entry.params }

/** Tells later on whether the screen that is in front now has been left. */
export function whetherLeft(): () => boolean {
  const entry = front.value
  return () => entry !== front.value
}
