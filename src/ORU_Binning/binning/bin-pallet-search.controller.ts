/*
 * Binds the shared pallet binning to this screen, and opens the choice of bins when several come
 * into question, passing on the pallet's number from the screen's parameters.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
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
