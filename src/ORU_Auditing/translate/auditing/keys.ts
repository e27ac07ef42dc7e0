/*
 * Adds the keys of the English locale file to the known text keys, for the type checker alone.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Auditing/translate/auditing': keyof typeof texts
  }
}
