import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone } from '@/back-end/service-error'
import { isHomeStore } from '@/core/app-scope'
import type { WaitOptions } from '@/core/overlays/loading'
import { answerTo, logged } from '@/kit/ask-back-end'
import { patterns } from '@/kit/fields/patterns'
import { binSelectionOf, type BinSelection } from '@/shared/bins/bin-selection'
import { namesBin, refuseBin, tellNoBins } from '@/shared/bins/find-bins'

/**
 * The bins with this label, usually one. Resolves to undefined if the search failed; the associate has then seen why.
 */
export async function scannedBins(
  label: string,
  appSection: string,
  wait?: WaitOptions,
): Promise<BinSelection[] | undefined> {
  if (isHomeStore() && !patterns.validBinScan.test(label)) return void refuseBin(label)
  if (!namesBin(label)) return
  const found = await answerTo(
    orNone(logged(appSection, BinningServicesPublic.GetBinList, { binBarcode: label }), 500),
    () => tellNoBins(),
    wait,
  )
  return found?.flatMap((entry) => binSelectionOf(entry) ?? [])
}
