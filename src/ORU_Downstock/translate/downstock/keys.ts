/*
 * Merges the keys of the English downstock texts into `Keys`, for type checking alone.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Downstock/translate/downstock': keyof typeof texts
  }
}
