import { datatypes } from './operation'

/**
 * What all operations on prices have in common. There is no gateway path, so every device calls the store's server.
 */
export const pricing = (operation: string) =>
  ({
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    namespace: datatypes(operation),
    action: datatypes(operation),
  }) as const
