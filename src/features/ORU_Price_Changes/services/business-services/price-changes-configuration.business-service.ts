import { oncePerStore } from '@/back-end/once-per-store'
import { hasFlag } from '@/core/app-config'
import { user } from '@/core/user'
import { PriceChangesActivitiesWebService } from '../web-services/price-changes-activities.web-service'

/** The words in which the back end speaks of price changes. */
export const PriceChangesConfigurationService = {
  /** The store makes price changes of its own. */
  storeInitiatedPriceChangesEnabled: () => hasFlag('@UA-STORE-PRICE-CHG'),

  /** Clearances have a screen of their own. */
  clearanceToolEnabled: () => hasFlag('@UA-CLR-TOOL'),

  /** What may wait for an associate, in all departments: everything, or one kind of work. */
  locationWorkTypes: {
    allExceptions: () => [
      'PRICE_CHANGE',
      'LABEL_CHANGE',
      'NEED_TO_COUNT',
      'NEGATIVE_PI',
      'COUNT_REQUEST',
      ...ofStore('CLEARANCE_RVW', 'MARKDOWN_EXCP'),
    ],
    priceChanges: () => ['PRICE_CHANGE'],
    clearances: () => ['CLEARANCE_PC', ...ofStore('CLEARANCE_RVW')],
  },

  clearanceCodes: () => [...countCodes, ...ofStore('JCNT'), 'PRT'],

  /** What a tab of an aisle lists. */
  queryOf: (tab: ActivityTab) => ({
    screenActionCodeList: tab === 'print' ? ['PRT'] : [...countCodes, ...ofStore('JCNT')],
    skuActivityCode: [
      'PRICE_CHANGE',
      'NEED_TO_COUNT',
      'NEGATIVE_PI',
      'COUNT_REQUEST',
      'LABEL_CHANGE',
      ...ofStore('CLEARANCE_RVW', 'MARKDOWN_EXCP'),
    ],
  }),

  /** The names of the retail groups by their codes. */
  getRetailGroups: () =>
    oncePerStore('priceChangesConfiguration', user.getUser(), () =>
      PriceChangesActivitiesWebService.getRetailGroups({ user: user.getUser() }),
    ),
}

export type ActivityTab = 'preWork' | 'print'

/** An item must be counted before its price change: by its price-change quantity, or by all that is on hand. */
export const countCodes = ['CNT', 'SCNT', 'PICNT', 'UCNT', 'KCNT', 'XCNT']

const ofStore = (...words: string[]) =>
  PriceChangesConfigurationService.storeInitiatedPriceChangesEnabled() ? words : []
