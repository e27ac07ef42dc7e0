import { live, type FeatureModule } from '@/core/screens/place'
import type { FoundBins } from './bin-list-search.controller'
import type { ItemToMove } from './move-item-bin-list.controller'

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

export default { places, load: () => import('./binning.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    binning: typeof places
  }
}
