import { shallowReactive } from 'vue'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { readTogether } from '@/back-end/read-together'
import { appCache } from '@/core/app-cache'
import { unlogged } from '@/kit/ask-back-end'

interface Indicators {
  isVariableWeight?: string
  fractionalOnHandInd?: string
}

/** Whether an item is counted by weight, with two decimals. All others are counted in pieces. */
export const isWeighed = (indicators?: Indicators): boolean =>
  indicators?.isVariableWeight === 'true' || indicators?.fractionalOnHandInd === 'true'

/**
 * Finds out whether an item in a bin is weighed, because what the back end says about bins doesn't tell that. Fields
 * that show `isKnownAsWeighed` take decimals from then on.
 */
export const learnWhetherWeighed = readTogether(async (upc: string) => {
  if (known().has(upc)) return
  const asked = { upc, forApp: true } as const
  const { indicators } = await unlogged(ItemLookupServicesPublic.GetProductOffering, asked)
  known().set(upc, isWeighed(indicators))
})

export const isKnownAsWeighed = (upc: string | number) => !!known().get(String(upc))

/** Whether items are weighed, by UPC. */
function known(): Map<string, boolean> {
  const items = appCache().get<Map<string, boolean>>('weighedItems') ?? shallowReactive(new Map())
  appCache().add('weighedItems', items)
  return items
}
