/*
 * Adds the keys of locale-en.json to the known text keys, for the type checker alone.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Out_Scanner/translate/out-scanner': keyof typeof texts
  }
}
