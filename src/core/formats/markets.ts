/** The languages of the screens, in the order in which the language settings show them. */
const all = ['en', 'en-uk', 'fr', 'es', 'es-cl', 'zh', 'ja'] as const

export type UiLanguage = (typeof all)[number]

interface CountrySettings {
  languages: readonly string[]
  defLang: string
  /** The currency code of ISO 4217. */
  currCode: string
  currSymbol: string
  currSettings: {
    minimumFractionDigits: number
    maximumFractionDigits: number
    currencyDisplay: 'code'
  }
  /** The currency symbol comes first, even if the locale puts it last. */
  symbolOnLeft?: true
  /** The currency is worth so little that a television costs six or seven digits. */
  hasLongPrices?: true
  /** Amounts are written in this locale, whatever the language of the screens. */
  currLang?: string
}

const digits = (minimumFractionDigits: number, maximumFractionDigits: number) => ({
  minimumFractionDigits,
  maximumFractionDigits,
  currencyDisplay: 'code' as const,
})

const country: Record<string, CountrySettings> = {
  CA: {
    languages: ['en', 'fr'],
    defLang: 'fr',
    currCode: 'CAD',
    currSymbol: '$',
    currSettings: digits(2, 2),
  },
  US: {
    languages: ['en'],
    defLang: 'en',
    currCode: 'USD',
    currSymbol: '$',
    currSettings: digits(2, 2),
    symbolOnLeft: true,
  },
  UK: {
    languages: ['en-uk'],
    defLang: 'en-uk',
    currCode: 'GBP',
    currSymbol: '£',
    currSettings: digits(2, 2),
  },
  GB: {
    languages: ['en-uk'],
    defLang: 'en-uk',
    currCode: 'GBP',
    currSymbol: '£',
    currSettings: digits(2, 2),
  },
  MX: {
    languages: ['en', 'es'],
    defLang: 'es',
    currCode: 'MXN',
    currSymbol: '$',
    currSettings: digits(2, 2),
  },
  CN: {
    languages: ['cn', 'CN', 'zh-cn', 'zh'],
    defLang: 'zh',
    currCode: 'CNY',
    currSymbol: '¥',
    currSettings: digits(2, 2),
  },
  CR: {
    languages: ['es', 'en'],
    defLang: 'es',
    currCode: 'CRC',
    currSymbol: '€',
    currSettings: digits(0, 0),
    currLang: 'en',
    hasLongPrices: true,
  },
  JP: {
    languages: ['ja'],
    defLang: 'ja',
    currCode: 'JPY',
    currSymbol: '￥',
    currSettings: digits(0, 2),
    hasLongPrices: true,
  },
  CL: {
    languages: ['es-cl', 'en'],
    defLang: 'es-cl',
    currCode: 'CLP',
    currSymbol: '$',
    currSettings: digits(0, 2),
    symbolOnLeft: true,
    hasLongPrices: true,
  },
  AR: {
    languages: ['es-cl', 'en'],
    defLang: 'es-cl',
    currCode: 'ARS',
    currSymbol: '$',
    currSettings: digits(2, 2),
    symbolOnLeft: true,
    hasLongPrices: true,
  },
  SV: {
    languages: ['en', 'es'],
    defLang: 'es',
    currCode: 'SVC',
    currSymbol: '$',
    currSettings: digits(2, 2),
  },
  NI: {
    languages: ['en', 'es'],
    defLang: 'es',
    currCode: 'NIO',
    currSymbol: 'C$',
    currSettings: digits(2, 2),
  },
  HN: {
    languages: ['en', 'es'],
    defLang: 'es',
    currCode: 'HNL',
    currSymbol: 'L.',
    currSettings: digits(2, 2),
  },
  GT: {
    languages: ['en', 'es'],
    defLang: 'es',
    currCode: 'GTQ',
    currSymbol: 'Q',
    currSettings: digits(2, 2),
  },
}

/** The languages, the codes that stores have for them, and how each country writes amounts. */
export const LangSettings = {
  all,
  language: {
    en: { name: 'English', suffix: 'US' },
    es: { name: 'Español', suffix: 'MX,CR' },
    'es-cl': { name: 'Español', suffix: 'CL,AR' },
    fr: { name: 'Français', suffix: 'CA' },
    'en-uk': { name: 'English', suffix: 'UK' },
    zh: { name: 'Chinese', suffix: 'CN' },
    ja: { name: 'Japanese', suffix: 'JP' },
  } as Record<UiLanguage, { name: string; suffix: string }>,
  /** The language of the screens for each language code of the stores. */
  languageCode: {
    101: 'en',
    102: 'es',
    103: 'fr',
    104: 'en',
    105: 'en',
    106: 'es-cl',
    107: 'zh',
    112: 'en',
    113: 'en',
    114: 'en-uk',
    117: 'en',
    127: 'ja',
    136: 'es',
    141: 'es-cl',
  } as Record<string, UiLanguage>,
  country,
}
