/*
 * Lets the compiler check this feature's text keys against `locale-en.json`.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Manage_Pallet/translate/manage-pallet': keyof typeof texts
  }
}
