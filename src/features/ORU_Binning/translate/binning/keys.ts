/*
 * Adds the binning text keys to `Keys`, for type checking only.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Binning/translate/binning': keyof typeof texts
  }
}
