import { attempt } from '../device/attempt'
import { otherwise, pathOf, routerHelper } from './router-helper'
import type { Params, Place, StateDefinition } from './screen'

/** The parameters that a state's address carries: those of its path and those after "?". */
function addressParams({ config }: StateDefinition): string[] {
  const query = config.url.split('?')[1]
  const inPath = [...(pathOf(config.url).match(/:\w+/g) ?? [])].map((name) => name.slice(1))
  return [...inPath, ...(query ? query.split('&') : [])]
}

/** The parameters that a screen gets: those of its address as texts, and its declared records as they are. */
export function declaredParams(definition: StateDefinition, given: Params): Params {
  const params: Params = {}
  for (const name of addressParams(definition)) {
    if (given[name] !== undefined && given[name] !== null) params[name] = String(given[name])
  }
  for (const name of definition.config.params ?? []) params[name] = given[name] ?? null
  return params
}

export function writeAddress(definition: StateDefinition, params: Params): string {
  const path = pathOf(definition.config.url)
  const filled = path.replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(params[name] ?? ''))
  const query = addressParams(definition)
    .filter((name) => !path.includes(`:${name}`) && params[name] !== undefined)
    .map((name) => `${name}=${encodeURIComponent(params[name])}`)
  return `#${filled}${query.length ? `?${query.join('&')}` : ''}`
}

/** Finds the state of an address, with its parameters. An unknown address leads to the fallback state. */
export function readAddress(address: string): Place | undefined {
  return find(address) ?? find(otherwise())
}

function find(address: string) {
  const [path = '', query = ''] = address.replace(/^#/, '').split('?')
  for (const { state, config } of routerHelper.getStates()) {
    const names = [...pathOf(config.url).matchAll(/:(\w+)/g)].map(([, name]) => name!)
    const match = new RegExp(`^${pathOf(config.url).replace(/:\w+/g, '([^/]*)')}$`).exec(path)
    if (!match) continue
    const params: Params = Object.fromEntries(new URLSearchParams(query))
    names.forEach((name, i) => (params[name] = decodeURIComponent(match[i + 1]!)))
    return { state, params }
  }
}

let mirrored = location.hash
/** After a reload, the web view's history still has the two entries that the app needs. */
const isReloaded = history.state?.place === 'front'

/**
 * Shows the address of the screen in front in the address bar. The app keeps a history of its own. The web view's
 * history only has one entry behind the current one, so that the platform's back button does not leave the app.
 */
export function mirrorAddress(definition: StateDefinition, params: Params) {
  mirrored = writeAddress(definition, params)
  write('replaceState', 'front', mirrored)
}

export function watchAddress(whenBack: () => void, whenTyped: (address: string) => void) {
  if (!isReloaded) returnToFront()
  window.addEventListener('popstate', ({ state }) => {
    // If an address was typed, the web view has added an entry that does not have the app's state.
    const typed = state ? undefined : location.hash
    returnToFront()
    if (typed === undefined) whenBack()
    else whenTyped(typed)
  })
}

function returnToFront() {
  write('replaceState', 'behind', location.hash)
  write('pushState', 'front', mirrored)
}

function write(how: 'pushState' | 'replaceState', place: 'behind' | 'front', address: string) {
  // Some web views refuse this for pages opened from a file; the app does not need it.
  attempt('show the address', () => history[how]({ place }, '', address || '#/'))
}
