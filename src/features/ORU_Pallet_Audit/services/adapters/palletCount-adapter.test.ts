/*
 * Checks the order and the duplicates that result from using the location number as an object key.
 */
import { expect, test } from 'vitest'
import { PalletCountAdapter } from './palletCount-adapter.service'

test('a place that is listed twice keeps its later entry, and plain numbers come first', () => {
  const place = (locationId: string, sectionName: string) => ({
    locationId,
    zoneName: 'A',
    aisleName: '12',
    sectionName,
  })
  // JavaScript lists whole-number keys first, in ascending order. The leading zero makes 045 an
  // ordinary text key, so it comes last.
  const deptPalletAuditLoc = [place('120', '1'), place('7', '2'), place('045', '3'), place('120', '4')]
  const places = PalletCountAdapter.adaptALGetDeptPalletAuditLoc({ deptPalletAuditLoc })
  expect(places.map(({ sgln, section }) => [sgln, section])).toEqual([
    ['7', '2'],
    ['120', '4'],
    ['045', '3'],
  ])
})
