/*
 * Sets the filter through the real screen several times and reads the effect from $kvFilter. The
 * steps depend on their order, since each visit starts from the selection stored before it.
 */
import { expect, test } from 'vitest'
import { enterStore, open, opened, tap } from '@/tests/test-kit'
import { $kvFilter } from '../chosen-departments'

const depts = ['1', '5', '7'].map((nbr) => ({ nbr, desc: `${nbr} Department` }))
const filtered = () => $kvFilter.getModifiedDeptList(depts).map(({ nbr }) => nbr)

async function setFilter(...taps: string[]) {
  await open('deptsFilter', { deptsToFilter: depts })
  for (const name of taps) await tap(name)
  await tap('Set Filter')
  await opened('landingPage')
}

test('a filter shows only the chosen departments, and stays until it is changed', async () => {
  await enterStore()
  expect(filtered()).toEqual(['1', '5', '7'])
  await setFilter('7 Department', '1 Department')
  expect(filtered()).toEqual(['1', '7'])
  // 7 is still chosen from the last visit, so its tap removes it, while 5 joins 1.
  await setFilter('7 Department', '5 Department')
  expect(filtered()).toEqual(['1', '5'])
  await setFilter('Select All Departments')
  expect(filtered()).toEqual(['1', '5', '7'])

  // Department 92 is not on this list.
  $kvFilter.setSelection(['5', '92'])
  // Even without a tap, confirming stores only the chosen numbers that are listed.
  await setFilter()
  expect($kvFilter.getSelection()).toEqual(['5'])
})
