/*
 * Adds the keys of the English replenishment texts to the Keys type.
 */
import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Sales_Floor_Tool/translate/replenishment': keyof typeof texts
  }
}
