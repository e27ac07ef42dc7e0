/*
 * Merges the keys of the English fresh production texts into `Keys`, for type checking alone.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Fresh_Production/translate/fresh-production': keyof typeof texts
  }
}
