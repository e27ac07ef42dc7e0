/*
 * Declares the paths and parameters of the pallet audit's screens, and loads their states only
 * when `load` is called. The same object supplies their types.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  palletAuditCategory: '/palletCountCategory',
  palletCountLocation: '/palletCountLocations?catNbr&catDesc',
  palletCountPallets: '/palletCountPallets?sgln&deptNbrs&allDepts',
} as const

export default { places, load: () => import('./pallet-audit.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'pallet-audit': typeof places
  }
}
