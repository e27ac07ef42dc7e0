import type { StateDefinition } from './screen'

const states = new Map<string, StateDefinition>()
let fallback: string | undefined

/** The register of screens: every feature's module hands its states over when it has arrived. */
export const routerHelper = {
  /** `otherwisePath` is the address for every address that matches no state; the first one given stays. */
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

/** Where addresses lead that match no state. */
export const otherwise = () => `/${fallback ?? ''}`

/** A state and the states whose pages frame it, outermost first: "a.b" stands in the page of "a". */
export function lineage(definition: StateDefinition): StateDefinition[] {
  const dot = definition.state.lastIndexOf('.')
  const parent = dot < 0 ? undefined : states.get(definition.state.slice(0, dot))
  return parent ? [...lineage(parent), definition] : [definition]
}

export const pathOf = (url: string) => url.split('?')[0]!
