/*
 * Adds the English texts' keys to `Keys`, for the compiler only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Inventory_Audit/translate/inventory_audit': keyof typeof texts
  }
}
