/** The living store that the back end answers from. Operations read and write it as plain data. */
export interface Store {
  country: string
  division: string
  site: string
  /** Names of the flags that the store's configuration switches on. */
  features: string[]
  clockStatus: string
  user: Record<string, unknown>
  items: Item[]
}

export interface Item {
  upc: string
  [member: string]: unknown
}

export function newStore(): Store {
  return {
    country: 'US',
    division: '1',
    site: '1234',
    features: ['@UA-SF-TOOL', '@UA-PRICE-CHG'],
    clockStatus: 'CLOCKED_IN',
    user: {},
    items: [],
  }
}
