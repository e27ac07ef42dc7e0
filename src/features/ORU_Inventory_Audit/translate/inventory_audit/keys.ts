/*
 * Makes the keys of the English texts known to the type checker, under their folder's path.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Inventory_Audit/translate/inventory_audit': keyof typeof texts
  }
}
