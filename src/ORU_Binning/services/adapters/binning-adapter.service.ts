/*
 * Picks the one field that matters out of each binning reply. Item lists go through `list`, while
 * the pallet summary is passed on untouched.
 */
import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'

export const BinningAdapter = {
  adaptGetAllItemsInBin: ({ itemsInBin }: { itemsInBin?: unknown }) => list(itemsInBin),

  adaptFinalizeBin: ({ itemsBinned }: { itemsBinned?: unknown }) => list(itemsBinned),

  adaptFinalizeBinTALLIS: ({ palletsBinnedSummary }: { palletsBinnedSummary?: unknown }) =>
    palletsBinnedSummary,
}
