import { hasFeature } from '@/core/app-config'
import type { ParamsOf, PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import type { TextKey } from '@/core/text'

type Params = ParamsOf<'edit-inventory'>

/** If one of these screens opened the count, a further scan counts one more unit. */
const countScreens: readonly (PlaceName | undefined)[] = [
  'sales-floor-tool.activities-dept-list',
  'multi-sku-counts',
  'activities-bin-search',
  'edit-inventory',
]

export const isOpenedByCounts = () => countScreens.includes(screens.behind?.state)

/** What the screen that opened the count expects of it, and how the store counts. */
export type CountOpener = ReturnType<typeof openerOf>

export function openerOf(params: Params) {
  const behind = screens.behind?.state
  const isFindOrFix = params.isFoF === 'true'
  const heading = headingOf(behind, params)
  return {
    params,
    /** Whether only the sales floor is counted, starting from the quantity on record. */
    isBrief: false,
    isInCounts: isOpenedByCounts(),
    isFromPriceChanges: !!behind?.startsWith('price-changes'),
    isSectionWork: !!behind?.startsWith('sectionWork') || (behind === 'sw-item-lookup' && isFindOrFix),
    /** In section work, the item screen only leads here, so the way back skips it. */
    stepsBack: behind === 'sw-item-lookup' && isFindOrFix ? 2 : 1,
    /** A title, followed by instructions. */
    heading,
    /** Whether the shelf capacity can be changed, because the shelf may hold less than is on record. */
    countsShelfCap: heading.includes('editScreenSectionWorkText'),

    /** Whether an unchanged quantity is submitted, too. */
    countsUnchanged: params.alwaysSaveSalesFloorOnUpdate !== undefined,
    /** Whether the count prepares a price change. */
    isPreWork: !!params.countReason,
    /** Whether the store itself started a price change. Without a count, that price change is cancelled. */
    isSipc: params.isSipc !== undefined && params.isSipc !== 'false',
    mayBeZero: params.allowZeroOh !== 'false',

    countsBackroom: hasFeature('@UA-SF-CNT-NO-BIN'),
    /** Whether the back end may approve the count at once, and the associate can save it for later. */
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
