/*
 * Drives the filter through its rendered component: each test stores a selection, taps labels, and
 * then compares the stored selection with the filter's texts.
 */
import { expect, test, vi } from 'vitest'
import { appScope } from '@/core/app-scope'
import { show, tap } from '@/tests/test-kit'
import { $kvFilter } from './chosen-departments'
import DepartmentFilter from './department-filter.vue'
import { useDeptFilter } from './use-dept-filter'

const depts = [
  { nbr: '5', desc: '5 Dairy', numPicks: 3 },
  { nbr: '12', desc: 'Bakery', numPicks: 1 },
  { nbr: '7', desc: 'Toys', numPicks: '' },
]
const whenSet = vi.fn()

/**
 * The selection has to be stored first, because useDeptFilter reads it once, when it is created.
 */
async function enter(selection: string[]) {
  $kvFilter.setSelection(selection)
  const filter = useDeptFilter({ offered: () => depts, whenSet })
  await show(DepartmentFilter, { filter })
  return filter
}

const ticked = () =>
  [...document.querySelectorAll('[aria-checked=true]')].map(({ textContent }) => textContent!.trim())

test('the list follows the chosen departments once the associate confirms them', async () => {
  appScope.isKorvoOrTallis = 'Korvo'
  const filter = await enter([])
  expect([filter.summary, filter.heading]).toEqual(['All Departments', 'All Departments'])
  await tap('All Departments')
  expect(ticked()).toEqual(['All Departments'])
  // Toys has nothing to do, so it is not offered.
  expect(document.body.textContent).not.toContain('Toys')
  await tap('12 Bakery1')
  await tap('5 Dairy3')
  await tap('Cancel')
  expect([$kvFilter.getSelection(), whenSet.mock.calls]).toEqual([[], []])

  // Opening copies the choice into the ticks again. If the two cancelled ticks were still there,
  // the next taps would remove them.
  await tap('All Departments')
  await tap('12 Bakery1')
  await tap('5 Dairy3')
  await tap('Filter')
  // 12 was tapped before 5, but `set` goes through the offered departments, so their order wins.
  // `[[]]` is one call of whenSet without arguments.
  expect([$kvFilter.getSelection(), whenSet.mock.calls]).toEqual([['5', '12'], [[]]])
  expect([filter.summary, filter.heading]).toEqual(['Dept 5,12', 'Filtered Departments'])
})

test('it shows a choice made on another screen, and can reset it', async () => {
  appScope.isKorvoOrTallis = 'Tallis'
  const filter = await enter(['12', '92'])
  expect([filter.summary, filter.heading]).toEqual(['Catg 12,92', 'Filtered Categories'])
  await tap('Catg 12,92')
  // 92 is not among the offered departments, so it counts in the summary but has no row to tick.
  expect(ticked()).toEqual(['12 Bakery1'])
  await tap('All Categories')
  expect(ticked()).toEqual(['All Categories'])
  await tap('Filter')
  expect([$kvFilter.getSelection(), filter.summary]).toEqual([[], 'All Categories'])
})
