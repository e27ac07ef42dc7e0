/*
 * Picks one field out of each reply; item replies pass through `list`, while the pallet summary is
 * returned unchanged.
 */
import { list } from '@/back-end/adapters/base'

export const BinningAdapter = {
  adaptGetAllItemsInBin: ({ itemsInBin }: { itemsInBin?: unknown }) => list(itemsInBin),

  adaptFinalizeBin: ({ itemsBinned }: { itemsBinned?: unknown }) => list(itemsBinned),

  adaptFinalizeBinTALLIS: ({ palletsBinnedSummary }: { palletsBinnedSummary?: unknown }) =>
    palletsBinnedSummary,
}
