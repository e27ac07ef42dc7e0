/*
 * Makes the keys of this locale file known to `Keys`.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Sales_Floor_Tool/translate/counts': keyof typeof texts
  }
}
