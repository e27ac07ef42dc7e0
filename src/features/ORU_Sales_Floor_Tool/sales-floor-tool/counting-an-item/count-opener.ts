import { hasFeature } from '@/core/app-config'
import type { ParamsOf, PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import type { TextKey } from '@/core/text'

type Params = ParamsOf<'edit-inventory'>

/** On these, further scans are counted too. */
const countScreens: readonly (PlaceName | undefined)[] = [
  'sales-floor-tool.activities-dept-list',
  'multi-sku-counts',
  'activities-bin-search',
  'edit-inventory',
]

export const isOpenedByCounts = () => countScreens.includes(screens.behind?.state)

/** What the screen that asks for a count expects of it, and how the store counts. */
export type CountOpener = ReturnType<typeof openerOf>

export function openerOf(params: Params) {
  const behind = screens.behind?.state
  const isFindOrFix = params.isFoF === 'true'
  const heading = headingOf(behind, params)
  return {
    params,
    /** The sales floor alone, from the quantity in the books. */
    isBrief: false,
    isInCounts: isOpenedByCounts(),
    isFromPriceChanges: !!behind?.startsWith('price-changes'),
    isSectionWork: !!behind?.startsWith('sectionWork') || (behind === 'sw-item-lookup' && isFindOrFix),
    /** The item screen of section work only led here. */
    stepsBack: behind === 'sw-item-lookup' && isFindOrFix ? 2 : 1,
    /** A title, and what is to be done. */
    heading,
    /** The shelf may take less than the books say. */
    countsShelfCap: heading.includes('editScreenSectionWorkText'),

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

function headingOf(behind: PlaceName | undefined, { applicationName, isFoF }: Params): TextKey[] {
  if (applicationName === 'DOWNSTOCK' || behind === 'sectionWorkItemsNotfit')
    return ['editScreenSectionWorkText']
  if (behind === 'sectionWorkOutsNotScanned') return ['outsNotSc', 'itemZeroOnHand', 'increaseOnHand']
  if (isFoF === 'true') return ['outsWithOnhandSpaced', 'itemHasOnHandText', 'correctByFixingText']
  return []
}
