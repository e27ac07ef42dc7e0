const departments = [
  ['80', 'Service Deli'],
  ['93', 'Meat Fresh & Frozen'],
  ['94', 'Produce'],
  ['98', 'Fresh Bakery'],
] as const

/** The numbers of the fresh-food departments. No screen uses them yet. */
export const FreshDepts = {
  type: 'Fresh',
  numbers: departments.map(([number]) => Number(number)),
  ...Object.fromEntries(
    departments.map(([number, desc]) => [number, { number, desc, numAndDesc: `${number} ${desc}` }]),
  ),
}
