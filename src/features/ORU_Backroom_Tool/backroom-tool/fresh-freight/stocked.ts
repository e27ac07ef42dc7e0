import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { askAboutCase } from './ask-about-case'

/**
 * Cases stocked on the sales floor, by UPC. The need of the sales floor before and after shows whether a request
 * without a reply was recorded.
 */
export const stocked = changesInDoubt<Change>({
  name: 'stocked',
  now: async ({ about }) => (await askAboutCase(String(about)).freight()).returnQty,
})
