/*
 * Declares the place `print-mod-label` with its path and its `modular` parameter, and imports its
 * states only when `load` is called.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { ModularToPrint } from './print-mod-label'

const places = {
  'print-mod-label': ['/print-mod-label', live<{ modular: ModularToPrint }>('modular')],
} as const

export default { places, load: () => import('./mod-print.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'mod-print': typeof places
  }
}
