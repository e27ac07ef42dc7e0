/*
 * Answers from a built-in table where a store belongs in the company, and gives undefined for
 * stores outside it.
 */
import type { UserDetails } from '@/core/user'
import type { StoreHierarchy } from './vesk.records'

/** The place of some stores in the company. Storing it here saves a request. */
const known: { country: string; stores: readonly string[]; hierarchy: StoreHierarchy }[] = [
  {
    country: 'UK',
    stores: ['5722', '5727', '5728', '5730', '5731', '5755', '5541', '5542', '5543', '5547'],
    hierarchy: { market: 935, region: 75, subRegion: 99, subDivision: 'L', baseDivision: 1 },
  },
  {
    country: 'US',
    stores: ['32024', '5522', '32017'],
    hierarchy: { market: 323, region: 42, subRegion: 99, subDivision: 'B', baseDivision: 1 },
  },
]

/**
 * Country and number must both match: 5722 is found for the UK, but not for the US.
 */
export const knownHierarchy = ({ country, site }: UserDetails) =>
  known.find((group) => group.country === country && group.stores.includes(site))?.hierarchy
