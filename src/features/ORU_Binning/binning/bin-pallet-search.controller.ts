import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { usePalletBinning } from './binning-pallets/bin-pallets'
import { askAboutPallets, palletActions } from './binning-pallets/gathered-pallets'

/** Finds the bin for a club's pallets. */
export function BinSearchController(screen: Screen<'select-pallet'>) {
  const { pallets } = usePalletBinning(screen, {
    appSection: 'BinSearch',
    whenSeveral: () => void $stateLoader.go('multi-bin-select', { palletID: screen.params.palletID }),
  })
  // Those that were gathered are asked about where they are listed. A single one is gone with this screen.
  screen.unfinished({
    isThere: () => !!screen.params.palletID,
    ask: async ({ state }) => state === 'start-binning' || (await askAboutPallets()) === false,
  })
  return { pallets, actions: palletActions }
}
