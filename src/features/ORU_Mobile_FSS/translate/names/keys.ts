import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Mobile_FSS/translate/names': keyof typeof texts
  }
}
