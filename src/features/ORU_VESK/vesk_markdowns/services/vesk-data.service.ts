import { appCache } from '@/core/app-cache'
import { text, type TextKey } from '@/core/text'
import type { ItemConfigSummary } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'

/** A choice in a list. The back end gets its `id`. */
interface VeskOption {
  id: number
  name: string
}

export interface CountryOfOriginOption {
  countryCode: string
  countryName: string
}

const COUNTRIES = 'veskCountryLists'

export const DAMAGED = 0
export const LOOSE_ITEMS = 1
export const SPLIT_PACK = 2
export const EXPIRES_TODAY = 3

const damageCodes: Record<number, TextKey> = {
  1: 'packagingTxt',
  4: 'damagedTxt',
  5: 'splitPack',
  6: 'outofTemperatureTxt',
  7: 'expiresTodayTxt',
  8: 'expiredTxt',
  9: 'deletedLineTxt',
  10: 'qualityGuaranteeTxt',
  12: 'qualityTxt',
}

const damageCodesByClass: Record<'UK' | 'others', Record<string, number[] | undefined>> = {
  UK: { Clothing: [4, 5, 10, 12], 'Non-Fresh': [4, 5, 6, 8, 9, 1, 12], Fresh: [8, 4, 5, 6, 1, 12] },
  others: { Clothing: [4, 5], 'Non-Fresh': [4, 5, 6, 7], Fresh: [4, 5, 6, 7] },
}

/** These numbers differ from the damage codes above. */
const reasonsNotOnFile: Record<number, TextKey> = {
  0: 'damagedTxt',
  1: 'expiredTxt',
  2: 'outofTemperatureTxt',
  3: 'splitPack',
  4: 'packagingTxt',
  5: 'qualityGuaranteeTxt',
  6: 'deletedLineTxt',
  11: 'notStockedTxt',
}

const reasonsNotOnFileByClass: Record<string, number[] | undefined> = {
  Clothing: [5],
  'Non-Fresh': [6, 2, 1, 4],
  Fresh: [2, 1, 4],
}

/** The choices of the markdown screens, in the order in which they are shown. */
export const VeskDataService = {
  /** The types of markdown that the rules of the item allow. */
  markdownTypeOptions: ({ damageEntryEnabled, splitPackEnabled, looseItemEnabled }: ItemConfigSummary) =>
    options({ 0: 'damagedTxt', 1: 'looseItemsTxt', 2: 'splitPack', 3: 'expiresTodayTxt' }, [
      ...(damageEntryEnabled === 'Yes' ? [DAMAGED] : []),
      ...(splitPackEnabled === 'Yes' ? [SPLIT_PACK] : []),
      EXPIRES_TODAY,
      ...(looseItemEnabled === 'Yes' ? [LOOSE_ITEMS] : []),
    ]),

  levelOptions: () => options({ 0: 'lowTxt', 1: 'mediumTxt', 2: 'highTxt' }),

  reasonOptions: () =>
    options({ 0: 'dentedTxt', 1: 'itemPackagingTxt', 2: 'partsMissingTxt', 3: 'displayItemTxt' }),

  /** Fetches the countries before the associate opens the screen that lists them. */
  async setCountryOfOriginOptions() {
    // If this fails, the list tries again when it opens.
    await fetchCountries().catch(() => {})
  },

  getCountryOfOriginOptions: () => appCache().get<CountryOfOriginOption[]>(COUNTRIES) ?? [],

  damageCodeOptionsForWasteEntry: (country: string, itemClass = '') =>
    options(damageCodes, damageCodesByClass[country === 'UK' ? 'UK' : 'others'][itemClass] ?? []),

  reasonOptionsForWasteItemNotFile: (itemClass = '') =>
    options(reasonsNotOnFile, [0, 3, 11, ...(reasonsNotOnFileByClass[itemClass] ?? [])]),
}

export async function fetchCountries(): Promise<CountryOfOriginOption[]> {
  const known = VeskDataService.getCountryOfOriginOptions()
  if (known.length) return known
  const countries = (await VeskServices.getAllCountry()).map(({ alpha2Code, name }) => ({
    countryCode: alpha2Code,
    countryName: name,
  }))
  appCache().add(COUNTRIES, countries)
  return countries
}

const options = (texts: Record<number, TextKey>, ids = Object.keys(texts).map(Number)): VeskOption[] =>
  ids.map((id) => ({ id, name: text(texts[id]!) }))

/** Converts options to what the choice fields take. */
export const choicesOf = (options: readonly VeskOption[]) =>
  options.map(({ id, name }) => ({ value: id, name }))
