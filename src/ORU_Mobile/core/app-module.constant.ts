import { aisleLocRows } from '@/ORU_Aisle_Location/aisle-loc/aisle-loc.rows'
import { salesFloorToolRows } from '@/ORU_Sales_Floor_Tool/sales-floor-tool/sales-floor-tool.rows'
import { visualMerchandisingRows } from '@/ORU_Visual_Merchandising/visual-merchandising/visual-merchandising.rows'
import { sharedWidgets } from '@/ORU_Widgets_Components/widgets/widgets.rows'
import { sendFeedbackRows } from '../send-feedback/send-feedback.rows'
import { settingsRows } from '../settings/settings.rows'
import { videosRows } from '../videos/videos.rows'
import type { PlaceName } from './screens/place'

/**
 * The table of what is loaded when a screen is first opened. Every feature hands in its own rows,
 * which lie beside its states but outside its module, because they are read before it arrives.
 */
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
  /** Fetches the module, which registers its states. */
  load: () => Promise<unknown>
  /** The folders of its texts. */
  texts: readonly string[]
  states: { readonly [Name in PlaceName]?: Omit<AppModuleStateEntry, 'module'> }
  servicePaths?: Record<string, readonly string[]>
  widgetPaths?: Record<string, AppModuleWidgetEntry>
}

const features: readonly FeatureRows[] = [
  aisleLocRows,
  salesFloorToolRows,
  settingsRows,
  videosRows,
  sendFeedbackRows,
  visualMerchandisingRows,
]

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
  widgetPaths: Object.assign({}, sharedWidgets, ...features.map(({ widgetPaths }) => widgetPaths)) as Record<
    string,
    AppModuleWidgetEntry
  >,
}

export const featureOf = (state: PlaceName) => features.find(({ states }) => state in states)

/** The texts that come first while a screen is in front. */
export const textsOf = (state: PlaceName): readonly string[] => featureOf(state)?.texts ?? []

/** Whether the app has this screen: a control that would lead nowhere is not shown. */
export const isBuilt = (state: PlaceName) => state === 'landingPage' || state in AppModule.states
