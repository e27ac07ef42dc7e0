import { itemForBinOperations } from '@/back-end/operations/item-for-bin'

/** Personal devices ask the store's server, too. */
export const AuditService = { ...itemForBinOperations }
