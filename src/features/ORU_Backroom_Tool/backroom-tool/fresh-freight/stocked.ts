import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { askAboutCase } from './ask-about-case'

interface Stocked extends Change {
  /** The UPC. */
  about: number
  /** How many the sales floor needed before. */
  need: number
}

/** What goes from a fresh case to the sales floor at once, which needs less of it then. */
export const stocked = changesInDoubt<Stocked>({
  name: 'stocked',
  cameAbout: async ({ about, need }) => (await askAboutCase(String(about)).freight()).returnQty < need,
})
