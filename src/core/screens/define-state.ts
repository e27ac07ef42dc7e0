import type { Component, Reactive } from 'vue'
import { addressOf } from './features'
import type { ParamsOf, PlaceName } from './place'
import type { Screen, StateDefinition } from './screen'

interface Joint<Name extends PlaceName, Page extends Component, Model> extends Omit<
  StateDefinition['config'],
  'url' | 'params' | 'isAbout'
> {
  isAbout?: (params: ParamsOf<NoInfer<Name>>) => unknown
  page: Page
  controller: (screen: Screen<NoInfer<Name>>) => Model & Lacking<Reactive<Model>, Shown<Page>>
}

/**
 * Joins a page with its controller. This only compiles if the controller returns everything that the page shows.
 * The address comes from the module file of the feature.
 */
export const defineState = <Name extends PlaceName, Page extends Component, Model extends object>(
  state: Name,
  config: Joint<Name, Page, Model>,
): StateDefinition => ({ state, config: { ...addressOf(state), ...config } })

type Shown<Page> = Page extends new (...args: any[]) => { $props: { vm: infer Model } } ? Model : unknown
/** The fields that the page shows but the controller doesn't return. */
type Lacking<Model, Wanted> = {
  [key in keyof Wanted as Model extends Pick<Wanted, key> ? never : key]: Wanted[key]
}
