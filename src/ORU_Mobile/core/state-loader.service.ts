import { $oruLoading } from '../services/custom-loading.service'
import { AppModule, featureOf } from './app-module.constant'
import { loadOnce } from './load-module'
import type { Given, PlaceName } from './screens/place'
import { screens } from './screens/screens'
import { addParts } from './text'

/** The way from screen to screen: a feature arrives when one of its screens is first opened. */
export const $stateLoader = {
  /** Tells whether the wish was carried out; most callers need not know. */
  go<Name extends PlaceName>(
    state: Name,
    params?: Given<Name>,
    options?: { reload?: boolean },
  ): Promise<boolean> {
    if (!featureOf(state)) {
      console.warn(
        'State not found in dynamic state loader. Attempting to change without invoking module load',
      )
    }
    return screens.go(state, params, { ...options, load: () => loadFeature(state) })
  },

  /** Every script of a state in the order of loading: its wrappers, its widgets, its controller last. */
  getPaths(state: PlaceName): string[] {
    const row = AppModule.states[state]
    if (!row) throw new Error(`no row for the state ${state}`)
    const { widgets, bundles } = walk(row.widgets ?? [])
    const paths = row.services.flatMap(pathsOf)
    const add = (path: string) => paths.includes(path) || paths.push(path)
    bundles.flatMap(pathsOf).forEach(add)
    widgets.flatMap((widget) => widgetOf(widget).path).forEach(add)
    return [...paths, row.controller]
  },
}

const arrived = new Set<unknown>()

/** Its module and its texts, for which the associate waits once. Nothing to do for a state of the shell. */
export async function loadFeature(state: PlaceName) {
  const feature = featureOf(state)
  if (!feature) return
  const load = Promise.all([loadOnce(feature.module, feature.load), addParts(feature.texts)])
  await (arrived.has(feature) ? load : $oruLoading.during(load))
  arrived.add(feature)
}

const pathsOf = (bundle: string) =>
  (AppModule.servicePaths[bundle] ?? []).map((path) => path.replace('#ServicePath#', 'ORU_SOAPClient'))

function widgetOf(name: string) {
  const widget = AppModule.widgetPaths[name]
  if (!widget) throw new Error(`no row for the widget ${name}`)
  return widget
}

/** Widgets stand before those that they need, the bundles of the deepest widgets come first. */
function walk(names: readonly string[]) {
  const widgets: string[] = []
  const bundles: string[] = []
  const visit = (name: string) => {
    if (widgets.includes(name)) return
    widgets.push(name)
    const { otherDeps = [], serviceDeps = [] } = widgetOf(name)
    otherDeps.forEach(visit)
    for (const bundle of serviceDeps) if (!bundles.includes(bundle)) bundles.push(bundle)
  }
  names.forEach(visit)
  return { widgets, bundles }
}
