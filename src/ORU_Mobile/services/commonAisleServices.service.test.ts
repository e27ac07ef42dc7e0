/*
 * Runs a location lookup against the test back end and checks both the request that went out and
 * the outcome, for ids, names and places not found.
 */
import { expect, test } from 'vitest'
import { backEnd, enterStore, told } from '@/test-kit'
import { $commonAisleServices } from './commonAisleServices.service'

const aisle = { aisleId: '123', zoneName: 'A', aisleName: '12' }

// Digits alone go out as an id, so `00123` loses its zeros; other input is upper-cased and split
// at dashes, and a fourth part is dropped.
test.each([
  ['00123', 'zoneAisleSectionID>123<', 'aisleLocSection', { aisle }],
  ['a-12', 'zoneName>A</als:zoneName><als:aisleName>12</als:aisleName></als', 'aisleLocSection', { aisle }],
  ['A-12-77-7', 'aisleName><als:sectionName>77</als:sectionName></als', 'aisleLocSection', { aisle }],
  ['b-77', 'zoneName>B<', 'aisleLocAisle', { zone: { zoneId: '12', zoneName: 'B' } }],
  ['q-1', 'zoneName>Q<', undefined, 'Invalid location entered: q-1'],
  ['7', 'zoneAisleSectionID>7<', undefined, 'An error occurred finding location: 7'],
])('%s leads to the deepest place that there is', async (location, asked, state, given) => {
  await enterStore()
  const found = await $commonAisleServices.navigateToLocation(location)
  expect(backEnd.requests.at(-1)!.body).toContain(asked)
  expect(found?.state).toBe(state)
  expect(found?.params ?? told()).toEqual(given)
})
