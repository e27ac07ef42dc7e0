import { list } from './base'

/** A bin of a store. Its numbers may lack their leading zeros. */
export interface BinListEntry {
  SGLN: string
  aisle: string
  rack: string
  slot: string
  type?: string
  location?: string
  /** How many different items the bin holds. */
  skuQty?: string
  nbrOfPicks?: string
}

/** A bin of a club. */
export interface TallisBinListEntry {
  sgln: string
  zone: string
  aisle: string
  section: string
  objectTypeName?: string
  relationshipTypeName?: string
  skuQty?: string
}

type OneOrMany<T> = T | T[]

export const BinningAdapterPublic = {
  adaptGetBinList: ({ binList }: { binList?: OneOrMany<BinListEntry> }) => list<BinListEntry>(binList),

  adaptGetBinListTallis: ({ alBinList }: { alBinList?: OneOrMany<TallisBinListEntry> }) =>
    list<TallisBinListEntry>(alBinList),
}
