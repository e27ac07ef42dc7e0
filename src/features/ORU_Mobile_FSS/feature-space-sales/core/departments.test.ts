/*
 * Checks which departments a feature shows, and in what form. A second department appears if it
 * gives the space or adds items, but an added one without a name is left out.
 */
import { expect, test } from 'vitest'
import { departmentsOf } from './departments'

const hardware = { number: 11, name: 'HARDWARE' }
/**
 * Longer than the 10 characters that a shortened name keeps, so it is cut to "Housewares".
 */
const housewares = { number: 14, name: 'Housewares and more' }

test.each([
  [{ department: hardware, spaceDepartment: hardware }, ['11 HARDWARE']],
  [{ department: housewares, spaceDepartment: hardware }, ['14 Housewares', '11 HARDWARE']],
  [
    { department: hardware, spaceDepartment: hardware, additionalItemDepartments: [housewares] },
    ['11 HARDWARE', '14 HOUSEWARES'],
  ],
  [{ department: hardware, additionalItemDepartments: [{ number: 3 }] }, ['11 HARDWARE']],
  [{}, []],
])('%j shows these departments', (feature, shown) => {
  expect(departmentsOf(feature)).toEqual(shown)
})
