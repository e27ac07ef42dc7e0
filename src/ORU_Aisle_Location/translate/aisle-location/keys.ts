import type texts from './locale-en.json'

declare module '@/ORU_Mobile/core/text' {
  interface Keys {
    'ORU_Aisle_Location/translate/aisle-location': keyof typeof texts
  }
}
