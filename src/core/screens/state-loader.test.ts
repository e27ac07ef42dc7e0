import { expect, test } from 'vitest'
import type { FeatureModule } from './place'
import { routerHelper } from './router-helper'
import { $stateLoader } from './state-loader'

const features = import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' })

test.each(Object.entries(features))('%s names the screens that arrive', async (_, { places, load }) => {
  const known = routerHelper.getStates()
  await load()
  const arrived = routerHelper.getStates().filter((definition) => !known.includes(definition))
  expect(arrived.map(({ state }) => state)).toEqual(Object.keys(places))
})

test('the scripts of a screen: wrappers first, each widget before those that it needs, the controller last', async () => {
  expect(await $stateLoader.getPaths('languages')).toEqual([
    'ORU_Widgets_Components/widgets/kv-footer/kv-footer.directive',
    'ORU_Mobile/settings/languages.controller',
  ])
  await expect($stateLoader.getPaths('landingPage')).rejects.toThrow('landingPage')
})
