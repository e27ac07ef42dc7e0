/*
 * Holds the script lists that getPaths builds from the rows of AppModule against the source tree.
 * The globs are lazy and only their keys are read, so no script is loaded.
 */
import { expect, test } from 'vitest'
import { AppModule } from './app-module.constant'
import type { PlaceName } from './screens/place'
import { $stateLoader } from './state-loader.service'

const files = Object.keys(import.meta.glob('/src/**/*.{ts,vue}'))
const texts = Object.keys(import.meta.glob('/src/**/locale-en.json'))

test.each(Object.keys(AppModule.states) as PlaceName[])(
  '%s: every script that its row names exists',
  (state) => {
    for (const path of $stateLoader.getPaths(state)) {
      // Paths carry no extension: a missing script gives 0 matches, a .ts beside a .vue of the
      // same name gives 2.
      expect(
        files.filter((file) => file === `/src/${path}.ts` || file === `/src/${path}.vue`),
        path,
      ).toHaveLength(1)
    }
  },
)

test('wrappers come first, each widget before those that it needs, the controller last', () => {
  expect($stateLoader.getPaths('languages')).toEqual([
    'ORU_Widgets_Components/widgets/kv-footer/kv-footer.directive',
    'ORU_Mobile/settings/languages.controller',
  ])
  // A state without a row throws, and the message names it.
  expect(() => $stateLoader.getPaths('landingPage')).toThrow('landingPage')
  expect(texts.length).toBeGreaterThan(0)
})
