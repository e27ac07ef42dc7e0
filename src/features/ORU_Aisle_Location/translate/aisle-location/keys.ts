/*
 * Registers the English locale file's keys with the text module's types.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Aisle_Location/translate/aisle-location': keyof typeof texts
  }
}
