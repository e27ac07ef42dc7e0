import type { StateDefinition } from './screen'

const states = new Map<string, StateDefinition>()
let fallback: string | undefined

/** The register of screens. Each feature adds its states when it is loaded. */
export const routerHelper = {
  /** `otherwisePath` is where unknown addresses lead. Only the first one that is given counts. */
  configureStates(definitions: readonly StateDefinition[], otherwisePath?: string) {
    for (const definition of definitions) {
      if (states.has(definition.state)) console.error(`the state ${definition.state} exists already`)
      else states.set(definition.state, definition)
    }
    fallback ??= otherwisePath
  },
  getStates: () => [...states.values()],
}

export const findState = (name: string) => states.get(name)

/** The address to which unknown addresses lead. */
export const otherwise = () => `/${fallback ?? ''}`

/** A state and its parents, outermost first. The page of the state "a.b" is shown within the page of "a". */
export function lineage(definition: StateDefinition): StateDefinition[] {
  const dot = definition.state.lastIndexOf('.')
  const parent = dot < 0 ? undefined : states.get(definition.state.slice(0, dot))
  return parent ? [...lineage(parent), definition] : [definition]
}

export const pathOf = (url: string) => url.split('?')[0]!
