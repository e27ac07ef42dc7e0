/*
 * Maps the feature's state names to their URL patterns and exports the table with a loader for the
 * pages. The dynamic import runs only when load is called, so the table can be read without
 * pulling in the controllers and Vue pages.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { ItemOnScreen } from './item-on-screen/item-on-screen'

/**
 * The names after a question mark are the state's parameters. A state name needn't match its path:
 * items-in-xref leads to /items-in-mod.
 */
const places = {
  'main-sales-floor-tool': '/main-sales-floor-tool',
  'sales-floor-tool': '/sales-floor-tool',
  'sales-floor-tool.activities-dept-list': '/sales-floor-tool/activities-dept-list',
  activities: '/activities?dept',
  'multi-sku-counts': '/multi-sku-counts?dept',
  'activities-dept-item-list': '/activities-dept-item-list?dept',
  'activities-bin-search': '/activities-bin-search?binSearchStr',
  'edit-inventory':
    '/edit-inventory?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason&isFoF&scannedGets&isSipc&allowZeroOh',
  'edit-inventory-tallis-and-intl':
    '/edit-inventory-tallis-and-intl?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason',
  'counts-on-demand-dept-list': '/counts-on-demand-dept-list',
  'item-lookup': '/item-lookup?upc&isTyped&editMode&success',
  'sw-item-lookup': '/sw-item-lookup?upc&editMode&success&shouldPrint&isFoF',
  'items-in-xref': '/items-in-mod?itemNbr',
  'create-local-70-type': '/create-local-70-type?UPC&vendorId',
  'create-local-70-type-vendor': '/create-local-70-type-vendor?vendor',
  'manual-order-main': [
    '/manual-order-main?itemNbr&desc&casePackQty&deptNbr&maxOrderableQty&isOrderable&outType&isOut',
    live<{ item: ItemOnScreen }>('item'),
  ],
  'vml-item-reprint': '/vml-item-reprint?itemNbr',
} as const

export default { places, load: () => import('./sales-floor-tool.states') } satisfies FeatureModule

/**
 * Merging the table's type into Features makes these names and parameters known to the type
 * checker elsewhere.
 */
declare module '@/core/screens/place' {
  interface Features {
    'sales-floor-tool': typeof places
  }
}
