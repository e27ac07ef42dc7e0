import type { AppConfigResult } from '@/back-end/adapters/store'
import { appCache } from '@/core/app-cache'
import { appConfig, hasFeature, type AppConfigRecord, takeConfig } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { LangSettings } from '@/core/formats/markets'
import { $oruLoading } from '@/core/overlays/loading'
import { currentLanguage, useLanguage } from '@/core/text'
import { user } from '@/core/user'
import {
  findInventory,
  noAudit,
  rememberInventory,
  type AnnualInventoryState,
} from '@/shared/annual-inventory'
import { getMandatoryExpirationItems } from '@/shared/pallets/expiry-map'

interface Circumstances {
  /** True if a newer start-up has begun. Only the newest one may change the app's state. */
  isOver: () => boolean
  /** True if the app already has a language for this associate. It may be their own choice. */
  keepsLanguage: boolean
}

/** Applies the store's configuration, and switches to its language. */
export async function prepareStore(config: AppConfigResult, { isOver, keepsLanguage }: Circumstances) {
  applyConfiguration(config)
  await learnOfInventory(isOver)
  if (!isOver() && !keepsLanguage) await speakTheLanguage()
}

function applyConfiguration({ AppLogLevel, storeConfig, features, appFeatureConfig }: AppConfigResult) {
  const isKorvo = Number(storeConfig.divisionNbr) === 1
  const { configuration } = appFeatureConfig?.configArray ?? {}
  const record: AppConfigRecord = {
    LogLevel: AppLogLevel,
    businessType: storeConfig.businessType,
    divisionNbr: storeConfig.divisionNbr,
    purpose: storeConfig.purpose,
    storeType: storeConfig.storeType,
    features: features.filter(({ configName }) => configName.includes('BYOD') === !!appScope.isBYOD),
    language: storeConfig.language,
    appFeatureConfig: { configuration: configuration ? [configuration].flat() : [] },
  }
  appScope.isKorvoOrTallis = isKorvo ? 'Korvo' : 'Tallis'
  takeConfig(record)
  appCache().add('isTallis', !isKorvo)
  if (isKorvo) user.setUserJobCode()
  else getMandatoryExpirationItems()
}

const unknownStatus: AnnualInventoryState = {
  isStoreInAnnualInventory: false,
  isAnnualInventoryPrecountEnabled: false,
  isError: true,
}

async function learnOfInventory(isOver: () => boolean) {
  if (!hasFeature('@UA-INV-AUD')) {
    rememberInventory(noAudit)
    return
  }
  $oruLoading.showOverlay()
  const state = await findInventory().catch(() => unknownStatus)
  if (isOver()) return
  $oruLoading.hide()
  rememberInventory(state)
}

async function speakTheLanguage() {
  const inJapan = user.getUser().country.toUpperCase() === 'JP'
  const { code } = appConfig()!.language
  const ofStore = LangSettings.languageCode[code]
  user.setUserLanguage(code, ofStore)
  const wanted = inJapan ? LangSettings.country.JP.defLang : (ofStore ?? 'en')
  missing = undefined
  try {
    await useLanguage(wanted)
  } catch (error) {
    console.error('the texts of the store’s language could not be loaded', error)
    missing = { wanted, code }
  }
}

/** The store's language if its texts could not be loaded. */
let missing: { wanted: string; code: string } | undefined

/** The store's language if it is still missing. The associate may have chosen another one meanwhile. */
export const missingLanguage = () =>
  missing?.code === user.getUser().language && missing.wanted !== currentLanguage()
    ? missing.wanted
    : undefined
