import type { Ref } from 'vue'
import { isHomeStore } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import type { RowAction } from '@/kit/lists/row-action'
import { binSelectionOf, type BinSelection, type ListedBin } from './bin-selection'
import { chooseBinLabel } from './bin-work'
import { deleteBin } from './delete-bin'
import { isPrecounted } from './precount'

/** For lists that only lead on. Stores of the home market have nothing but the bins on them. */
export const labelActions = () => (isHomeStore() ? undefined : (bin: BinSelection) => [printLabel(bin)])

const printLabel = (bin: BinSelection): RowAction => ({
  name: text(isHomeStore() ? 'printLabel' : 'print'),
  onTap: () => chooseBinLabel(bin),
})

/** What can be done with a bin of a list. Stores of the home market delete bins, and leave a list that is empty then. */
export function useBinActions(
  screen: Screen,
  appSection: string,
  bins: Ref<readonly ListedBin[] | undefined>,
) {
  function drop(deleted: BinSelection) {
    bins.value = bins.value?.filter((listed) => binSelectionOf(listed)?.sgln !== deleted.sgln)
    if (!bins.value?.length && screen.inFront) void screens.back()
  }

  async function remove(bin: BinSelection) {
    const isCounted = await isPrecounted(bin.sgln, appSection)
    if (isCounted !== undefined) deleteBin(bin, { appSection, isCounted, whenDeleted: () => drop(bin) })
  }

  return (bin: BinSelection): RowAction[] => [
    printLabel(bin),
    ...(isHomeStore() ? [{ name: text('deleteBin'), onTap: () => void remove(bin) }] : []),
  ]
}
