/*
 * Checks how counts per result become the numbers and colours of a chart, and how the department
 * filter narrows to departments with picks.
 */
import { expect, test } from 'vitest'
import { $stockStatusService } from './stock-status-service'

const { setChartData, getColors, filterListFromDeptNames } = $stockStatusService

test('a chart has a number and a colour for each result, and is grey if all are zero', () => {
  // Code 5 has no count here, so its place holds 0 and the third number still belongs to code 6.
  expect(setChartData({ resultAuditCounts: { 4: 3, 6: 1 } })).toEqual([3, 0, 1])
  expect(setChartData({})).toEqual([])
  expect(getColors([3, 0, 1])).toEqual(['#3360AB', '#FDC933', '#8ABAF1'])
  expect(getColors([0, 0, 0])).toEqual(['#e6e6e6'])
  expect(getColors([])).toEqual(['#e6e6e6'])
})

test('the filter offers all departments, or only those with picks', () => {
  const departments = { 2: { number: '2', desc: 'Grocery' }, 13: { number: '13', desc: 'Paper Goods' } }
  expect(filterListFromDeptNames(departments)).toEqual([
    { nbr: '2', desc: 'Grocery', numPicks: '' },
    { nbr: '13', desc: 'Paper Goods', numPicks: '' },
  ])
  // With picks, the number also goes in front of the name.
  expect(filterListFromDeptNames(departments, [{ nbr: '13', numPicks: 4 }])).toEqual([
    { nbr: '13', desc: '13 Paper Goods', numPicks: 4 },
  ])
})
