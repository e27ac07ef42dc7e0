/*
 * Adds the English texts' keys to `Keys`, for the compiler only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Manage_Pallet/translate/manage-pallet': keyof typeof texts
  }
}
