/*
 * Pins down the difference between a reply with nothing in it and a reply that is no answer at
 * all. The first must give an empty list, so that a screen can say that there is nothing; the
 * second must throw.
 */
import { expect, test } from 'vitest'
import { AisleLocationAdapterPublic } from '@/back-end/adapters/aisle-location'
import { AisleLocationAdapter } from './aisleLocation-adapter.service'

const {
  adaptGetALAllZones,
  adaptALGetAllProperties,
  adaptALGetZoneToAisleAssignment,
  adaptGetALAisleToSectionAssignment,
  adaptALGetPalletsAtSection,
} = AisleLocationAdapter
const { adaptALGetSectionToUPCAssignment } = AisleLocationAdapterPublic

// An empty element arrives as undefined.
test.each<[(reply: object) => unknown, object]>([
  [adaptGetALAllZones, { ALGetAllZonesResult: undefined }],
  [adaptALGetAllProperties, {}],
  [adaptALGetZoneToAisleAssignment, { ALGetZoneToAisleAssignmentResult: undefined }],
  [adaptGetALAisleToSectionAssignment, { ALGetAisleToSectionAssignmentResult: undefined }],
  [adaptALGetPalletsAtSection, {}],
  [adaptALGetSectionToUPCAssignment, { ALGetSectionToUPCAssignmentResult: { arraySecToUPCInd: undefined } }],
])('a reply without entries is an empty list: %o', (adapt, reply) => {
  expect(adapt(reply)).toEqual([])
})

// Here the key of the result itself is absent, whereas above it is present with the value
// undefined. Adapters that read their entries without `within` are not in this list.
test.each([
  adaptGetALAllZones,
  adaptALGetZoneToAisleAssignment,
  adaptGetALAisleToSectionAssignment,
  adaptALGetSectionToUPCAssignment,
])('a reply without its result is none: %o', (adapt) => {
  expect(() => adapt({})).toThrow()
})

// These changes succeed without a result, so throwing here would report a recorded change as
// failed.
test('what the store leaves out of the reply to a change is no failure', () => {
  expect(AisleLocationAdapter.adaptALDefineAisle({})).toEqual({})
  expect(AisleLocationAdapter.adaptALAssignPalletToSection({})).toEqual({})
  expect(AisleLocationAdapterPublic.adaptALClearLocation({})).toBeUndefined()
})
