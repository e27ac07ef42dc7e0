import { itemForBinOperations } from '@/back-end/operations/item-for-bin'

/** Personal devices call the store's server for these, too. */
export const AuditService = { ...itemForBinOperations }
