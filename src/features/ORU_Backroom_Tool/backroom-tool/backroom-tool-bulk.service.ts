import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { loggedTogether } from '@/kit/ask-back-end'

/** Bulk items are counted in cases and half cases. The back end keeps them in their own unit, such as pounds. */
export const BackroomToolBulk = {
  /** If the back end doesn't answer, the item is treated as not bulk. */
  async isBulk(call: ReturnType<typeof loggedTogether>, upc: string | number): Promise<boolean> {
    const asked = { upc, applicationName: 'BAGGED_ITEMS', forApp: true } as const
    try {
      return (await call(ItemLookupServicesPublic.EvaluateOruRule, asked)).evaluationResult === 'true'
    } catch {
      return false
    }
  },

  /** Rounds up to the next half case. */
  inCases: (quantity: number, casePackQty: number) => Math.ceil((2 * quantity) / casePackQty) / 2,
}
