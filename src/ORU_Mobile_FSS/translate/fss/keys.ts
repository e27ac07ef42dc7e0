/*
 * Adds the English file's keys to `Keys`, for compile-time checking only.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Mobile_FSS/translate/fss': keyof typeof texts
  }
}
