import { otherwise, pathOf, routerHelper } from './router-helper'
import type { Params, Place, StateDefinition } from './screen'

/** The parameters that a state's address carries: those of its path and those after "?". */
function addressParams({ config }: StateDefinition): string[] {
  const query = config.url.split('?')[1]
  const inPath = [...(pathOf(config.url).match(/:\w+/g) ?? [])].map((name) => name.slice(1))
  return [...inPath, ...(query ? query.split('&') : [])]
}

/** What a screen is given: the address's parameters as texts, declared others as they are, nothing else. */
export function declaredParams(definition: StateDefinition, given: Params): Params {
  const params: Params = {}
  for (const name of addressParams(definition)) {
    if (given[name] !== undefined && given[name] !== null) params[name] = String(given[name])
  }
  for (const name of definition.config.params ?? []) params[name] = given[name] ?? null
  return params
}

function writeAddress(definition: StateDefinition, params: Params): string {
  const path = pathOf(definition.config.url)
  const filled = path.replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(params[name] ?? ''))
  const query = addressParams(definition)
    .filter((name) => !path.includes(`:${name}`) && params[name] !== undefined)
    .map((name) => `${name}=${encodeURIComponent(params[name])}`)
  return `#${filled}${query.length ? `?${query.join('&')}` : ''}`
}

/** The state that an address names, with its parameters. An address that names none leads to the fallback. */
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
/** After a reload both entries are still there. */
const isReloaded = history.state?.place === 'front'

/**
 * The address bar only mirrors the screen in front. The web view's own history holds one entry behind it,
 * so that the platform's back button reaches the app instead of leaving it.
 */
export function mirrorAddress(definition: StateDefinition, params: Params) {
  mirrored = writeAddress(definition, params)
  write('replaceState', 'front', mirrored)
}

export function watchAddress(whenBack: () => void, whenTyped: (address: string) => void) {
  if (!isReloaded) returnToFront()
  window.addEventListener('popstate', ({ state }) => {
    // An address that was typed is an entry without a place.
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
  try {
    history[how]({ place }, '', address || '#/')
  } catch {
    // Some web views refuse this for pages opened from a file; the app does not need it.
  }
}
