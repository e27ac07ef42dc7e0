import { itemForBinOperations } from '@/ORU_SOAPClient/services/item-for-bin.operations'

/** Personal devices ask the store's server, too. */
export const AuditService = { ...itemForBinOperations }
