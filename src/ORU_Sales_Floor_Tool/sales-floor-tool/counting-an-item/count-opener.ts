import { screens } from '@/ORU_Mobile/core/screens/screens'
import { hasFeature } from '@/ORU_Mobile/landing-page/app-config'

/** Parameters come as texts. */
export interface EditInventoryParams {
  [name: string]: string | undefined
  upc?: string
  alwaysSaveSalesFloorOnUpdate?: string
  applicationName?: string
  isScanned?: string
  /** The key of the reason for which a price change asks for the count. */
  countReason?: string
  isFoF?: string
  scannedGets?: string
  isSipc?: string
  allowZeroOh?: string
}

/** On these, further scans are counted too. */
const countScreens = [
  'sales-floor-tool.activities-dept-list',
  'multi-sku-counts',
  'activities-bin-search',
  'edit-inventory',
]

export const isOpenedByCounts = () => countScreens.includes(screens.behind?.state ?? '')

/** What the screen that asks for a count expects of it, and how the store counts. */
export type CountOpener = ReturnType<typeof openerOf>

export function openerOf(params: EditInventoryParams) {
  const behind = screens.behind?.state ?? ''
  const isFindOrFix = params.isFoF === 'true'
  return {
    params,
    isInCounts: isOpenedByCounts(),
    isFromPriceChanges: behind.includes('price-changes'),
    isSectionWork: behind.startsWith('sectionWork') || (behind === 'sw-item-lookup' && isFindOrFix),
    /** The item screen of section work only led here. */
    stepsBack: behind === 'sw-item-lookup' && isFindOrFix ? 2 : 1,
    /** Keys: a title, and what is to be done. */
    heading: headingOf(behind, params),

    /** Also an unchanged quantity is a count. */
    countsUnchanged: params.alwaysSaveSalesFloorOnUpdate !== undefined,
    /** The count comes before a price change. */
    isPreWork: !!params.countReason,
    /** A price change of the store's own stands or falls with the count. */
    isSipc: params.isSipc !== undefined && params.isSipc !== 'false',
    mayBeZero: params.allowZeroOh !== 'false',

    countsBackroom: hasFeature('@UA-SF-CNT-NO-BIN'),
    /** The rule may take the count at once, and a count can be kept for later. */
    countsByItem: hasFeature('@UA-COUNT-AT-ITEMLEVEL'),
  }
}

function headingOf(behind: string, { applicationName, isFoF }: EditInventoryParams) {
  if (applicationName === 'DOWNSTOCK' || behind === 'sectionWorkItemsNotfit')
    return ['editScreenSectionWorkText']
  if (behind === 'sectionWorkOutsNotScanned') return ['outsNotSc', 'itemZeroOnHand', 'increaseOnHand']
  if (isFoF === 'true') return ['outsWithOnhandSpaced', 'itemHasOnHandText', 'correctByFixingText']
  return []
}
