import { datatypes } from './operation'

/** What the operations on prices have in common. Every device asks the store's server for them. */
export const pricing = (operation: string) =>
  ({
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    namespace: datatypes(operation),
    action: datatypes(operation),
  }) as const
