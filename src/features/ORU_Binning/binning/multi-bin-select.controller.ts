import { shallowRef } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { labelActions } from '@/shared/bins/bin-actions'
import { foundBins, usePalletBinning } from './binning-pallets/bin-pallets'

/** Lists the bins that match a search. A tap puts the pallets into one of them. */
export function MultiBinSelectController(screen: Screen<'multi-bin-select'>) {
  const totalBinList = shallowRef(foundBins())
  const { binInto } = usePalletBinning(screen, {
    appSection: 'MultiBinSelect',
    whenSeveral: (bins) => (totalBinList.value = bins),
  })
  return { headerText: text('tapBinForPallets'), totalBinList, selectedBin: binInto, actions: labelActions() }
}
