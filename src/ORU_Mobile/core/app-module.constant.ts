/*
 * Gathers the rows of all features into one table, `AppModule`, when it is first imported. The
 * rows files import only types from here, so there is no import cycle at run time.
 */
import type { PlaceName } from './screens/place'

/** The table of the scripts that stand behind each screen. Every feature hands in its own rows, `<feature>.rows.ts`. */
export interface AppModuleStateEntry {
  module: string
  controller: string
  services: readonly string[]
  widgets?: readonly string[]
}

export interface AppModuleWidgetEntry {
  path: string | readonly string[]
  otherDeps?: readonly string[]
  serviceDeps?: readonly string[]
}

export interface FeatureRows {
  module: string
  /**
   * The module is left out because `AppModule` copies it into each row from the feature.
   */
  states: { readonly [Name in PlaceName]?: Omit<AppModuleStateEntry, 'module'> }
  servicePaths?: Record<string, readonly string[]>
  widgetPaths?: Record<string, AppModuleWidgetEntry>
}

/**
 * The pattern finds a new rows file by its name, without an import to add; its default export must
 * be the rows.
 */
const features = Object.values(
  import.meta.glob<FeatureRows>('/src/**/*.rows.ts', { eager: true, import: 'default' }),
)

/**
 * Names share one space across features: where two use the same one, the later wins. Features
 * without `servicePaths` or `widgetPaths` add nothing, as `Object.assign` skips undefined.
 */
export const AppModule = {
  states: Object.fromEntries(
    features.flatMap(({ module, states }) =>
      Object.entries(states).map(([name, row]) => [name, { module, ...row }]),
    ),
  ) as { [Name in PlaceName]?: AppModuleStateEntry },
  servicePaths: Object.assign({}, ...features.map(({ servicePaths }) => servicePaths)) as Record<
    string,
    readonly string[]
  >,
  widgetPaths: Object.assign({}, ...features.map(({ widgetPaths }) => widgetPaths)) as Record<
    string,
    AppModuleWidgetEntry
  >,
}
