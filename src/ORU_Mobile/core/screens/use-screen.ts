import { inject, type InjectionKey } from 'vue'
import type { Screen } from './screen'
import type { Entry } from './screens'

export const screenKey: InjectionKey<{ screen: Screen; entry: Entry; depth: number }> = Symbol('screen')

/** The screen in which a component stands: its events, parameters and visits. */
export const useScreen = (): Screen => inject(screenKey)!.screen
