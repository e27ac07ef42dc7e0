/*
 * Adds the English texts' keys to `Keys`, for the compiler only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Manager_Approvals/translate/manager-approvals': keyof typeof texts
  }
}
