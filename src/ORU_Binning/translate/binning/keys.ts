/*
 * Merges the keys of the English binning texts into `Keys`, for type checking alone.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Binning/translate/binning': keyof typeof texts
  }
}
