import { appCache } from './app-cache'

export interface AppFeature {
  configName: string
  configValue: string
}

export interface FeatureConfiguration {
  configName: string
  configValueText?: string
}

/** The store's configuration, cached as "AppConfig" for the whole app. */
export interface AppConfigRecord {
  LogLevel: string
  businessType: string
  divisionNbr: string
  purpose: string
  storeType: string
  features: AppFeature[]
  language: { code: string }
  appFeatureConfig: { configuration?: FeatureConfiguration[] }
}

export const appConfig = () => appCache().get<AppConfigRecord>('AppConfig')
export const takeConfig = (config: AppConfigRecord) => appCache().add('AppConfig', config)

/** The store's configured values: of all entries, or only of those whose name contains `name`. */
export const configuredValues = (name = ''): string[] =>
  (appConfig()?.appFeatureConfig.configuration ?? [])
    .filter(({ configName }) => configName.includes(name))
    .flatMap(({ configValueText = '' }) => configValueText.trim().split(','))
    .filter(Boolean)

/** Whether the store has exactly this flag. */
export const hasFlag = (name: string) => !!appConfig()?.features.some(({ configName }) => configName === name)

/** Whether the store has this flag with the value "true". */
export const isFlagTrue = (name: string) =>
  !!appConfig()?.features.some(({ configName, configValue }) => configName === name && configValue === 'true')

/**
 * Whether the store has a feature on this device. Personal devices have flags of their own, which begin with
 * "@UA-BYOD-". The configuration holds only the flags for this kind of device, so either name counts.
 */
export const hasFeature = (name: string, features: readonly AppFeature[] = appConfig()?.features ?? []) =>
  features.some(({ configName }) => configName === name || configName === name.replace('@UA-', '@UA-BYOD-'))
