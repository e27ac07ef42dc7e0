import type { AppFeature, FeatureConfiguration } from '@/core/app-config'
import { formatName, joinKnown } from '@/core/formats/helpers'
import { list } from './base'

interface StoreDepartment {
  number: string
  desc: string
  /** Such as "92 Dry Goods". */
  numAndDesc: string
}

/** The store's departments by their number. */
export type StoreDepartments = Record<string, StoreDepartment>

/** Finds a department by its number, with or without leading zeros. */
export const departmentIn = (departments: StoreDepartments, number = '') =>
  Object.values(departments).find((department) => parseInt(department.number) === parseInt(number))

export interface AppConfigResult {
  /** Undefined if the reply has no features. */
  features: AppFeature[]
  AppLogLevel: string
  storeConfig: {
    /** "1" means the banner Korvo. */
    divisionNbr: string
    businessType: string
    purpose: string
    storeType: string
    /** The code is a number of the back end, such as "101", not a code like "en". */
    language: { code: string }
  }
  appFeatureConfig?: { configArray?: { configuration?: FeatureConfiguration | FeatureConfiguration[] } }
}

export const StoreAdapterPublic = {
  adaptGetStoreDept(reply: { department?: DepartmentReply | DepartmentReply[] }): StoreDepartments {
    const departments: StoreDepartments = {}
    for (const { number, description } of list<DepartmentReply>(reply.department)) {
      // Nobody could choose it.
      if (!number) continue
      const desc = formatName(description ?? '')
      departments[number] = { number, desc, numAndDesc: joinKnown(number, desc) }
    }
    return departments
  },

  adaptAppConfig({ userAccessConfig, ...config }: any): AppConfigResult {
    const features = list<AppFeature>(userAccessConfig.configArray.configuration)
    if (features.length) config.features = features
    const { language } = config.storeConfig ?? {}
    if (Array.isArray(language)) config.storeConfig = { ...config.storeConfig, language: language[0] }
    return config
  },

  adaptGetStoreConfiguration({ StoreConfigurationResult }: { StoreConfigurationResult: StoreSettings }) {
    const { error, national, netmask, proj, store } = StoreConfigurationResult
    return { error, national, netmask, proj, store }
  },
}

type StoreSettings = Record<'error' | 'national' | 'netmask' | 'proj' | 'store', unknown>

interface DepartmentReply {
  number: string
  description?: string
}
