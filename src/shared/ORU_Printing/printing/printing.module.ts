/*
 * Gives the addresses and parameters of the three printing screens, and loads their pages and
 * controllers through a dynamic import when `load` is called.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { LabelledItem } from './printing-labels/labels'

const places = {
  'printer-setup': [
    '/printer-setup?labelContext&labelId&modItem',
    live<{ itemInfo: LabelledItem }>('itemInfo'),
  ],
  'print-signs': ['/print-signs', live<{ item: LabelledItem }>('item')],
  'batch-queue': '/batch-queue?state&upc',
} as const

export default { places, load: () => import('./printing.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    printing: typeof places
  }
}
