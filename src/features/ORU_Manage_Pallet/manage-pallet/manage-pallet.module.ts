/*
 * Lists the feature's places with their paths and live parameters, loads the states by a dynamic
 * import, and adds the same table to the app's types, which ties place names to their parameters.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { PalletDetails, PalletPlace } from '@/shared/pallets/pallet-steps'

const places = {
  managePalletSearch: '/managePalletSearch',
  managePallet: ['/managePallet?palletId', live<{ pallet: PalletDetails }>('pallet')],
  createPallet: ['/createPallet', live<{ location: PalletPlace }>('location')],
  combinePallet: ['/combinePallet', live<{ target: PalletDetails }>('target')],
} as const

export default { places, load: () => import('./manage-pallet.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'manage-pallet': typeof places
  }
}
