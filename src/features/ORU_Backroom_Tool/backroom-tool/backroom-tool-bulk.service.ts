import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { loggedTogether } from '@/kit/ask-back-end'

/** Some items are counted in cases, and half ones, while the back end keeps them in their own unit. */
export const BackroomToolBulk = {
  /** What can't be had counts as no. */
  async isBulk(call: ReturnType<typeof loggedTogether>, upc: string | number): Promise<boolean> {
    const asked = { upc, applicationName: 'BAGGED_ITEMS', forApp: true } as const
    try {
      return (await call(ItemLookupServicesPublic.EvaluateOruRule, asked)).evaluationResult === 'true'
    } catch {
      return false
    }
  },

  /** Up to the next half case. */
  inCases: (quantity: number, casePackQty: number) => Math.ceil((2 * quantity) / casePackQty) / 2,
}
