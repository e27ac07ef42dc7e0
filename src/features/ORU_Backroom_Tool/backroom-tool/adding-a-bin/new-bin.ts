/*
 * Describes the form for a new bin: its fields, the choices for its two kinds, and the checks that
 * decide whether it can be saved.
 */
import type { TextKey } from '@/core/text'

/** A bin as entered in the form. */
export interface NewBin {
  aisle: string
  rack: string
  slot: string
  binType?: number
  subType?: number
}

export const places = ['aisle', 'rack', 'slot'] as const

/** The bin types and subtypes, with the back end's codes. */
export const kinds: {
  name: 'binType' | 'subType'
  label: TextKey
  placeholder: TextKey
  codes: [code: number, name: TextKey][]
}[] = [
  {
    name: 'binType',
    label: 'binType',
    placeholder: 'selectBinType',
    codes: [
      [100, 'binTypeBackroom'],
      [102, 'binTypeClaims'],
      [105, 'binTypeExternalStorage'],
      [119, 'binTypeFeature'],
    ],
  },
  {
    name: 'subType',
    label: 'binSubtype',
    placeholder: 'selectBinSubtype',
    codes: [
      [3, 'binSubtypeCase'],
      [1, 'binSubtypePallet'],
      [4, 'binSybtypeEach'],
    ],
  },
]

/** 1 to 999; leading zeros are optional. */
export const isNumber = (typed: string) => /^\d{1,3}$/.test(typed) && Number(typed) > 0

/**
 * A kind counts as missing while its code is undefined. A code of 0 would count as missing too, so
 * none of the codes may be 0.
 */
export const isComplete = ({ binType, subType, ...place }: NewBin) =>
  !!binType && !!subType && places.every((name) => isNumber(place[name]))

/**
 * Keeps the parts as typed: 01, 2 and 30 give 01/2/30, leading zeros included.
 */
export const nameOf = ({ aisle, rack, slot }: NewBin) => [aisle, rack, slot].join('/')
