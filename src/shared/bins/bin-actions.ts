import type { Ref } from 'vue'
import { isHomeStore } from '@/core/app-scope'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import type { RowAction } from '@/kit/lists/row-action'
import { arePrecountsKnown } from '../annual-inventory'
import { binSelectionOf, type BinSelection, type ListedBin } from './bin-selection'
import { chooseBinLabel } from './bin-work'
import { deleteBin } from './delete-bin'
import { findBin } from './find-bins'
import { isPrecounted } from './precount'

/** The row actions for lists that only lead to a bin. Stores of the home market have none there. */
export const labelActions = () => (isHomeStore() ? undefined : (bin: BinSelection) => [printLabel(bin)])

const printLabel = (bin: BinSelection): RowAction => ({
  name: text(isHomeStore() ? 'printLabel' : 'print'),
  onTap: () => chooseBinLabel(bin),
})

/** The row actions for bins of a list. Stores of the home market can also delete a bin, and an empty list closes. */
export function useBinActions(
  screen: Screen,
  appSection: string,
  bins: Ref<readonly ListedBin[] | undefined>,
  /** Whether the list shows the number of items in each bin. Other lists show the number of picks, or nothing. */
  tellsContent = false,
) {
  /** Replaces a bin of the list by its current state. Without a state, the bin leaves the list. */
  async function relist({ sgln }: BinSelection, now: readonly ListedBin[] = []) {
    bins.value = bins.value?.flatMap((listed) => (binSelectionOf(listed)?.sgln === sgln ? now : listed))
    if (!bins.value?.length && screen.inFront) await screens.back()
  }

  // Updates the bin after the associate has worked in it, or the change would look like a colleague's.
  screen.onEntered(async () => {
    const { sgln } = (screens.justLeft?.params ?? {}) as { sgln?: string }
    const worked = bins.value?.map(binSelectionOf).find((bin) => bin?.sgln === sgln)
    if (!sgln || !worked || !tellsContent || !isHomeStore()) return
    const now = await $oruLoading.quietly(findBin(sgln)).catch(() => [])
    if (now.length) await relist(worked, now)
  })

  async function remove(bin: BinSelection) {
    const isCounted = arePrecountsKnown() && (await isPrecounted(bin.sgln, appSection))
    if (isCounted === undefined) return
    deleteBin(bin, { appSection, isCounted, tellsContent, relist: (now) => relist(bin, now) })
  }

  return (bin: BinSelection): RowAction[] => [
    printLabel(bin),
    ...(isHomeStore() ? [{ name: text('deleteBin'), onTap: () => void remove(bin) }] : []),
  ]
}
