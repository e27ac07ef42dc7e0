/*
 * Checks that features add the screens they name, and that the script table gives the paths of a
 * state in order. The cases of the first test run each feature's real `load` against one shared
 * `routerHelper`, so they compare its states before and after. The script tests go through
 * `$stateLoader.getPaths`, and the last one takes its states from the table itself.
 */
import { expect, test } from 'vitest'
import type { FeatureModule, PlaceName } from './place'
import { routerHelper } from './router-helper'
import table from './script-table.json'
import { $stateLoader } from './state-loader'

const features = import.meta.glob<FeatureModule>('/src/**/*.module.ts', { eager: true, import: 'default' })

test.each(Object.entries(features))('%s names all screens that it adds', async (_, { places, load }) => {
  const known = routerHelper.getStates()
  await load()
  // Compared by identity, so definitions that earlier cases added don't count.
  const arrived = routerHelper.getStates().filter((definition) => !known.includes(definition))
  // `toEqual` also compares the order, so `load` must add the screens in the order of the keys in
  // `places`.
  expect(arrived.map(({ state }) => state)).toEqual(Object.keys(places))
})

const scripts = async (state: PlaceName) =>
  (await $stateLoader.getPaths(state)).map((path) => path.split('/').pop()).join(' ')

test.each<[PlaceName, string]>([
  ['main-sales-floor-tool', 'main-sales-floor-tool.controller'],
  ['languages', 'kv-footer.directive languages.controller'],
  ['manual-order-main', 'itemLookup.service itemLookup-adapter.service manual-order-main.controller'],
  [
    'deptsFilter',
    'filter.directive overstock-audit-stockstatus.data overstock-services.service filter-footer.service date-popup.directive depts-filter.controller',
  ],
  [
    'annualAuditFixtures',
    'annualAudit.service annualAudit-adapter.service common-service.service kv-footer.directive annual-audit-fixtures.controller',
  ],
  [
    'backroomToolMain',
    'backroomTool.service backroomTool-adapter.service nof.service bin-item-card.directive qty-input.directive counts-bulk-add-popup.service backroom-tool-bulk.service backroom-tool-main.controller',
  ],
  [
    'sectionWorkCatg',
    'sectionWork.service sectionWork-adapter.service sectionWorkSchemaProvider.service backroomTool.service backroomTool-adapter.service section-audit start-section work-pick-flow.service case-each-calc.directive qty-input.directive counts-bulk-add-popup.service section-work-catg.controller',
  ],
])('the scripts of %s are listed in the order of loading', async (state, names) => {
  expect(await scripts(state)).toBe(names)
})

test('every state in the table has scripts, and no script twice', async () => {
  const states = Object.keys(table.states) as PlaceName[]
  const lists = await Promise.all(states.map((state) => $stateLoader.getPaths(state)))
  // `getPaths` drops repeats only among the paths of bundles and widgets. Two services of a row
  // that share a path would make the set smaller than the list.
  for (const paths of lists) expect(new Set(paths).size).toBe(paths.length)
  expect(lists[states.indexOf('item-lookup')]).toHaveLength(31)
  await expect($stateLoader.getPaths('landingPage')).rejects.toThrow('landingPage')
})
