/** The vocabulary of the annual inventory. */
export const InvAudit = {
  /** Tasks may name their fixture by its number. */
  FixtureTypes: {
    1: 'SIDECOUNTER',
    2: 'ENDCAP',
    3: 'SIDEKICK',
    4: 'STACKBASE',
    5: 'BIN',
    6: 'NA',
    7: 'OTHER',
    8: 'TOPSTOCK',
  } as Record<string | number, string>,

  /** Where stock is counted before inventory day, in the order in which it is offered. */
  PrecountFixtureTypes: ['ACTIONALLEY', 'BIN', 'UNBINNED', 'ENDCAP', 'SIDECOUNTER', 'TOPSTOCK', 'OTHER'],
  /** The same, as far as a manager can assign it. */
  AssignPrecountFixtureTypes: ['Action Alley', 'Endcap', 'Sidecounter', 'Topstock', 'Other'],

  /** Why the counting service's count does not hold. */
  VoidStatus: {
    'service miscounted': 'SERVICE_MISCOUNTED',
    'bad store prep': 'BAD_STORE_PREP',
    'item sold': 'ITEM_SOLD',
    na: 'NA',
  },

  /** The departments whose items are counted by scanning alone. */
  AQ1Dept: [23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 41],
}
