/*
 * Lets the type checker accept this folder's text keys, taken from the English locale.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Backroom_Tool/translate/backroom-tool': keyof typeof texts
  }
}
