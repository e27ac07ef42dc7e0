/*
 * Merges these English text keys into the shared Keys interface.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Auditing/translate/auditing': keyof typeof texts
  }
}
