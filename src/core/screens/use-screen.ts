import { inject, onScopeDispose, type InjectionKey } from 'vue'
import { isForTheScreenInFront, on, type EventName, type Listener } from '../events'
import type { Entry } from './history'
import type { PlaceName } from './place'
import type { Screen } from './screen'

export const screenKey: InjectionKey<{ screen: Screen; entry: Entry; depth: number }> = Symbol('screen')

/** The screen in which a component stands: its events, parameters and visits. */
export const useScreen = <Name extends PlaceName>() => inject(screenKey)!.screen as Screen<Name>

/**
 * Listens while the component lives: like its screen, to scans and keys in front only.
 * A component in a popup has no screen and always hears.
 */
export function useEvent<N extends EventName>(name: N, listener: Listener<N>) {
  const screen = inject(screenKey, undefined)?.screen
  const heard: Listener<N> = (...values) => {
    if (!screen || screen.inFront || !isForTheScreenInFront(name)) listener(...values)
  }
  onScopeDispose(on(name, heard))
}

/** For what can lie open in a component: a press of back closes that first. `close` answers whether it was open. */
export const useBack = (close: () => boolean) => inject(screenKey, undefined)?.screen.onBack(close)
