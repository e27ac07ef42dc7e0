import type { PlaceName } from './place'
import table from './script-table.json'

interface Scripts {
  states: Record<string, { controller: string; services: string[]; widgets?: string[] }>
  servicePaths: Record<string, string[]>
  widgetPaths: Record<string, { path: string | string[]; otherDeps?: string[]; serviceDeps?: string[] }>
}

/**
 * The names under which the app offers the scripts of its screens. Only `getPaths` reads this table, and no screen calls
 * that, so new screens need no row.
 */
const AppModule: Scripts = table

/** All scripts of a state in the order of loading: first its services, then its widgets, then its controller. */
export function getPaths(state: PlaceName): string[] {
  const row = AppModule.states[state]
  if (!row) throw new Error(`no row for the state ${state}`)
  const { widgets, bundles } = walk(row.widgets ?? [])
  const paths = row.services.flatMap(pathsOf)
  const add = (path: string) => paths.includes(path) || paths.push(path)
  bundles.flatMap(pathsOf).forEach(add)
  widgets.flatMap((widget) => widgetOf(widget).path).forEach(add)
  return [...paths, row.controller]
}

const pathsOf = (bundle: string) =>
  (AppModule.servicePaths[bundle] ?? []).map((path) => path.replace('#ServicePath#', 'ORU_SOAPClient'))

function widgetOf(name: string) {
  const widget = AppModule.widgetPaths[name]
  if (!widget) throw new Error(`no row for the widget ${name}`)
  return widget
}

/** Lists each widget before the widgets that it needs, and the services of the deepest widgets first. */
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
