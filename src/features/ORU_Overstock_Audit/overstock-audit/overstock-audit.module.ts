/*
 * Names the routes of the four audit screens and imports them only when load() is called. The two
 * deeper result screens take a wanted parameter that says which day and departments to show, and
 * the item view also needs the categories.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { WantedResults } from './results/result-row'

const places = {
  overstockAuditMain: '/overstockAudit',
  overstockAuditResults: '/overstockAuditResults',
  overstockAuditCatResults: ['/overstockAuditCatResults', live<{ wanted: WantedResults }>('wanted')],
  overstockAuditItemView: [
    '/overstockAuditItemView',
    live<{ wanted: WantedResults & { catgNbrs: readonly string[] } }>('wanted'),
  ],
} as const

export default { places, load: () => import('./overstock-audit.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'overstock-audit': typeof places
  }
}
