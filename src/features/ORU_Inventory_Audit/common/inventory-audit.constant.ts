/** Names and codes that the services of the annual inventory use. */
export const InvAudit = {
  /** Some tasks have a number instead of the name of their fixture type. */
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

  /** The fixture types that are precounted, in the order in which screens show them. */
  PrecountFixtureTypes: ['ACTIONALLEY', 'BIN', 'UNBINNED', 'ENDCAP', 'SIDECOUNTER', 'TOPSTOCK', 'OTHER'],
  /** The fixture types that a manager can choose for a precount. */
  AssignPrecountFixtureTypes: ['Action Alley', 'Endcap', 'Sidecounter', 'Topstock', 'Other'],

  /** The reasons why the counting service's count is wrong, with their codes. */
  VoidStatus: {
    'service miscounted': 'SERVICE_MISCOUNTED',
    'bad store prep': 'BAD_STORE_PREP',
    'item sold': 'ITEM_SOLD',
    na: 'NA',
  },

  /** The departments whose items are counted by scanning only. */
  AQ1Dept: [23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 41],
}
