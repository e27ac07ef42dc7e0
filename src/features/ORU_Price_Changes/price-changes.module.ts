/*
 * Names the eleven price change screens, gives the path and parameters of each, and loads their
 * code only when load() is called. The types of the names and paths come from the same object, so
 * a place is declared once.
 */
import { live, type FeatureModule } from '@/core/screens/place'

/**
 * "as const" keeps the exact keys and paths as types. Without it, each path would widen to string
 * and its parameter names would be lost to the type checker.
 */
const places = {
  'price-changes-departments': '/price-changes-departments',
  'price-changes-aisles': '/price-changes-aisles?deptNum&deptName',
  'price-changes-pre-work-tab': '/price-changes-pre-work-tab?deptNum&aisle&aisleZone',
  'price-changes-print-tab': '/price-changes-print-tab?deptNum&aisle&aisleZone',
  'price-changes-financial-count': '/price-changes-financial-count?item&isScanCountItem&isSipc',
  'price-changes-printer-setup': [
    '/price-changes-printer-setup?retailGroupDescription',
    live<{ whenSettled: () => void }>('whenSettled'),
  ],
  'price-changes-reprint': '/price-changes-reprint',
  'price-changes-store-initiated-landing':
    '/price-changes-store-initiated-landing?upc&tpaRejectionReason&storeClearanceRejectionReason',
  'price-changes-store-initiated-creation':
    '/price-changes-store-initiated-creation?priceChangeType&pricingEventNumber&upc',
  'price-changes-store-initiated-review':
    '/price-changes-store-initiated-review?startDate&endDate&upc&sipcDescription&xrefIsAligned',
  'price-changes-clearance-tool-activities': '/price-changes-clearance-tool-activities?deptNum&deptName',
} as const

export default { places, load: () => import('./price-changes.states') } satisfies FeatureModule

/**
 * Merges into the interface in place.ts, so it adds to what other features declare there.
 */
declare module '@/core/screens/place' {
  interface Features {
    'price-changes': typeof places
  }
}
