import { oncePerStore } from '@/back-end/once-per-store'
import { hasFlag } from '@/core/app-config'
import { user } from '@/core/user'
import { PriceChangesActivitiesWebService } from '../web-services/price-changes-activities.web-service'

/** The codes that the back end uses for price changes. */
export const PriceChangesConfigurationService = {
  /** Whether the store may start price changes itself. */
  storeInitiatedPriceChangesEnabled: () => hasFlag('@UA-STORE-PRICE-CHG'),

  /** Whether clearances have their own screen. */
  clearanceToolEnabled: () => hasFlag('@UA-CLR-TOOL'),

  /** The kinds of pending work in all departments: all of them, or one kind. */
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

  /** The names of the retail groups, by their codes. */
  getRetailGroups: () =>
    oncePerStore('priceChangesConfiguration', user.getUser(), () =>
      PriceChangesActivitiesWebService.getRetailGroups({ user: user.getUser() }),
    ),
}

export type ActivityTab = 'preWork' | 'print'

/**
 * With these codes, an item must be counted before its price change: either the quantity for the price change, or all
 * that is on hand.
 */
export const countCodes = ['CNT', 'SCNT', 'PICNT', 'UCNT', 'KCNT', 'XCNT']

/** All kinds of pending work, also the clearances that have their own screen. */
export function allWorkTypes() {
  const { allExceptions, clearances } = PriceChangesConfigurationService.locationWorkTypes
  return [...new Set([...allExceptions(), ...clearances()])]
}

const ofStore = (...words: string[]) =>
  PriceChangesConfigurationService.storeInitiatedPriceChangesEnabled() ? words : []
