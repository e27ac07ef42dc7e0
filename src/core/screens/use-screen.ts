import { inject, onScopeDispose, type InjectionKey } from 'vue'
import { isForTheScreenInFront, on, type EventName, type Listener } from '../events'
import type { Entry } from './history'
import type { PlaceName } from './place'
import type { Screen } from './screen'

export const screenKey: InjectionKey<{ screen: Screen; entry: Entry; depth: number }> = Symbol('screen')

/** The screen to which a component belongs. */
export const useScreen = <Name extends PlaceName>() => inject(screenKey)!.screen as Screen<Name>

/**
 * Listens to an event as long as the component exists. Scans and keys are only heard while its screen is in front.
 * A component in a popup belongs to no screen, and always hears them.
 */
export function useEvent<N extends EventName>(name: N, listener: Listener<N>) {
  const screen = inject(screenKey, undefined)?.screen
  const heard: Listener<N> = (...values) => {
    if (!screen || screen.inFront || !isForTheScreenInFront(name)) listener(...values)
  }
  onScopeDispose(on(name, heard))
}

/** Lets going back close an open component, such as a filter, first. `close` returns whether it was open. */
export const useBack = (close: () => boolean) => inject(screenKey, undefined)?.screen.onBack(close)
