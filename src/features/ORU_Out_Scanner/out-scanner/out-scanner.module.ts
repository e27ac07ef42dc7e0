/*
 * Names the routes of the two scanner screens for the router and its types, and imports the
 * screens themselves only when load() is called.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  outScannerMain: '/outScannerMain',
  outScannerReport: '/outScannerReport',
} as const

export default { places, load: () => import('./out-scanner.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'out-scanner': typeof places
  }
}
