/** The same screens record today's production, or review the plan if another app opens them for that. */
export const production = {
  items: 'fresh-production-item-selection',
  breakout: 'fresh-production-item-list-production',
  item: 'fresh-production-item-production',
  title: 'freshProduction',
  selectItem: 'selectAnItemToProduce',
  enterQty: 'enterQtyToProduceItems',
  recordAll: 'produceOrders',
  record: 'produceOrder',
} as const

export const planning = {
  items: 'fresh-production-planning-item-selection',
  breakout: 'fresh-production-planning-item-list-production',
  item: 'fresh-production-planning-item-production',
  title: 'freshProductionPlanning',
  selectItem: 'selectAnItemToReviewPlan',
  enterQty: 'enterQtyToPlanItems',
  recordAll: 'updatePlan',
  record: 'updatePlan',
} as const

export type Flow = typeof production | typeof planning
