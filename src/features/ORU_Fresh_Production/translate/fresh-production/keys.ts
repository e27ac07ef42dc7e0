/*
 * Derives this feature's text keys from its English texts, for type checking only.
 */
import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    'features/ORU_Fresh_Production/translate/fresh-production': keyof typeof texts
  }
}
