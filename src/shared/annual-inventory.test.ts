/*
 * Checks which audit `auditUnderWay` picks from a list and the precount flag it derives.
 */
import { expect, test } from 'vitest'
import { auditUnderWay } from './annual-inventory'

test.each([
  [['COMPLETED', 'INITIAL', 'INPROGRESS'], '1', true],
  [['INPROGRESS', 'INITIAL'], '0', false],
])('of several audits, the first one under way decides: %j', (statuses, id, isPrecountEnabled) => {
  // Each id is the list position, so '1' proves that COMPLETED was skipped.
  const audits = statuses.map((status, place) => ({ id: String(place), status }))
  expect(auditUnderWay(audits)).toMatchObject({ id, isAnnualInventoryPrecountEnabled: isPrecountEnabled })
})
