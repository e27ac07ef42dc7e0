/*
 * Lets the associate pick a country from a list. The countries must be in the cache before the
 * list opens, so they are fetched first if need be. The list hands over the choice through a
 * callback, and it is read after the popup has closed.
 */
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { showPopup } from '@/kit/dialogs/popup'
import { fetchCountries, VeskDataService, type CountryOfOriginOption } from '../services/vesk-data.service'
import VeskCountryListPopup from './vesk-country-list-popup.vue'

/** Asks for a country. Resolves to undefined if the associate closes the list. */
export async function countryListPopup() {
  const isKnown = VeskDataService.getCountryOfOriginOptions().length > 0
  // An empty array is truthy, so a fetch that finds no countries still opens the list.
  if (!isKnown && !(await answerTo(fetchCountries(), 'errLoading'))) return
  let chosen: CountryOfOriginOption | undefined
  const choose = (country: CountryOfOriginOption) => (chosen = country)
  await showPopup({
    title: text('selectCountryTitle'),
    contents: [{ component: VeskCountryListPopup, props: { onChoose: choose } }],
    buttons: [],
    holdsScans: true,
  })
  return chosen
}
