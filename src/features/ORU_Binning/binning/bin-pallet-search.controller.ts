import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { usePalletBinning } from './binning-pallets/bin-pallets'
import { palletActions } from './binning-pallets/gathered-pallets'

/** Finds the bin for a club's pallets. */
export function BinSearchController(screen: Screen<'select-pallet'>) {
  const { pallets } = usePalletBinning(screen, {
    appSection: 'BinSearch',
    whenSeveral: () => void $stateLoader.go('multi-bin-select', { palletID: screen.params.palletID }),
  })
  return { pallets, actions: palletActions }
}
