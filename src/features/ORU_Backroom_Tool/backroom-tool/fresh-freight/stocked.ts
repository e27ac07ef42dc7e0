import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { askAboutCase } from './ask-about-case'

/** What goes from a fresh case to the sales floor at once, by UPC. Before and after are how many it needs there. */
export const stocked = changesInDoubt<Change>({
  name: 'stocked',
  now: async ({ about }) => (await askAboutCase(String(about)).freight()).returnQty,
})
