/*
 * Adds the keys of the English texts to the shared `Keys` interface.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Backroom_Tool/translate/backroom-tool': keyof typeof texts
  }
}
