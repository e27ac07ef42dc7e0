import { expect, test } from 'vitest'
import type { FeatureModule } from './features'
import { routerHelper } from './router-helper'
import { $stateLoader } from './state-loader'

const files = Object.keys(import.meta.glob('/src/**/*.{ts,vue}'))
const features = import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' })

test.each(Object.entries(features))(
  '%s names the screens that arrive, and their scripts exist',
  async (_, { states, load }) => {
    const known = routerHelper.getStates()
    await load()
    const arrived = routerHelper.getStates().filter((definition) => !known.includes(definition))
    expect(arrived.map(({ state }) => state)).toEqual(states)
    for (const path of (await Promise.all(states.map($stateLoader.getPaths))).flat()) {
      expect(
        files.filter((file) => file === `/src/${path}.ts` || file === `/src/${path}.vue`),
        path,
      ).toHaveLength(1)
    }
  },
)

test('wrappers come first, each widget before those that it needs, the controller last', async () => {
  expect(await $stateLoader.getPaths('languages')).toEqual([
    'ORU_Widgets_Components/widgets/kv-footer/kv-footer.directive',
    'ORU_Mobile/settings/languages.controller',
  ])
  await expect($stateLoader.getPaths('landingPage')).rejects.toThrow('landingPage')
})
