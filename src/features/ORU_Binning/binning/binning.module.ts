/*
 * Declares the addresses of the binning screens and adds them to the app-wide Features type, while
 * their pages and controllers stay unloaded until load is called.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { ItemToMove } from '@/shared/bins/move-item'
import type { FoundBins } from './bin-list-search.controller'

const places = {
  binningEnterBin: '/binningEnterBin',
  binningMain: '/binningMain?sgln',
  binListSearch: [
    '/binListSearch?binList&pageTitle&NavToState&upc',
    live<{ binListObject: FoundBins }>('binListObject'),
  ],
  moveItemBinList: ['/moveItemBinList?binList', live<{ binListObject: ItemToMove }>('binListObject')],
  'start-binning': '/start-binning?success',
  'select-pallet': '/start-binning/?palletID',
  'multi-bin-select': '/bin-select?palletID',
} as const

/**
 * satisfies checks the shape but keeps the exact type.
 */
export default { places, load: () => import('./binning.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    binning: typeof places
  }
}
