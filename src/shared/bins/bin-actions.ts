import type { Ref } from 'vue'
import { isHomeStore } from '@/core/app-scope'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import type { RowAction } from '@/kit/lists/row-action'
import { binSelectionOf, type BinSelection, type ListedBin } from './bin-selection'
import { chooseBinLabel } from './bin-work'
import { deleteBin, findBin } from './delete-bin'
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
  /** Whether the list shows how many items each bin holds: other lists show how many are to be picked, or nothing. */
  tellsContent = false,
) {
  /** Puts what a bin is by now in place of what is listed. Without that it leaves the list. */
  async function relist({ sgln }: BinSelection, now: readonly ListedBin[] = []) {
    bins.value = bins.value?.flatMap((listed) => (binSelectionOf(listed)?.sgln === sgln ? now : listed))
    if (!bins.value?.length && screen.inFront) await screens.back()
  }

  // What the associate has just done in a bin of the list must not pass for a colleague's work.
  screen.onEntered(async () => {
    const { sgln } = (screens.justLeft?.params ?? {}) as { sgln?: string }
    const worked = bins.value?.map(binSelectionOf).find((bin) => bin?.sgln === sgln)
    if (!sgln || !worked || !tellsContent || !isHomeStore()) return
    const now = await $oruLoading.quietly(findBin(sgln)).catch(() => [])
    if (now.length) await relist(worked, now)
  })

  async function remove(bin: BinSelection) {
    const isCounted = await isPrecounted(bin.sgln, appSection)
    if (isCounted === undefined) return
    deleteBin(bin, { appSection, isCounted, tellsContent, relist: (now) => relist(bin, now) })
  }

  return (bin: BinSelection): RowAction[] => [
    printLabel(bin),
    ...(isHomeStore() ? [{ name: text('deleteBin'), onTap: () => void remove(bin) }] : []),
  ]
}
