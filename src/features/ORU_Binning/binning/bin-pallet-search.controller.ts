import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { usePalletBinning } from './binning-pallets/bin-pallets'
import { askAboutPallets, palletActions } from './binning-pallets/gathered-pallets'

/** Finds the bin for one pallet or several, in a club. */
export function BinSearchController(screen: Screen<'select-pallet'>) {
  const { pallets } = usePalletBinning(screen, {
    appSection: 'BinSearch',
    whenSeveral: () => void $stateLoader.go('multi-bin-select', { palletID: screen.params.palletID }),
  })
  // A single pallet exists only on this screen, so leaving asks about it. Listed ones are asked about elsewhere.
  screen.unfinished({
    isThere: () => !!screen.params.palletID,
    ask: async ({ state }) => state === 'start-binning' || (await askAboutPallets(pallets.value)) === false,
  })
  return { pallets, actions: palletActions }
}
