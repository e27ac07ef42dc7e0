import type { TextKey } from '@/core/text'

/** A bin as the associate describes it. What is not chosen yet has the code 0. */
export interface NewBin {
  aisle: string
  rack: string
  slot: string
  binType: number
  subType: number
}

export const places = ['aisle', 'rack', 'slot'] as const

export const kinds = {
  binType: [
    [0, 'selectBinType'],
    [100, 'binTypeBackroom'],
    [102, 'binTypeClaims'],
    [105, 'binTypeExternalStorage'],
    [119, 'binTypeFeature'],
  ],
  subType: [
    [0, 'selectBinSubtype'],
    [3, 'binSubtypeCase'],
    [1, 'binSubtypePallet'],
    [4, 'binSybtypeEach'],
  ],
} satisfies Record<'binType' | 'subType', [code: number, name: TextKey][]>

/** 001 to 999, with or without its zeros. */
export const isNumber = (typed: string) => /^\d{1,3}$/.test(typed) && Number(typed) > 0

export const isComplete = ({ binType, subType, ...place }: NewBin) =>
  !!binType && !!subType && places.every((name) => isNumber(place[name]))

export const nameOf = ({ aisle, rack, slot }: NewBin) => [aisle, rack, slot].join('/')
