/*
 * Derives the allowed text keys from the English texts.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Manager_Approvals/translate/manager-approvals': keyof typeof texts
  }
}
