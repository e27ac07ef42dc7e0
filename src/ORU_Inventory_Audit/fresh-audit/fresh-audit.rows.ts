/*
 * Lists the fresh audit state with its controller path and the one service it names.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

export default {
  module: 'oru.freshAudit',
  states: {
    freshAuditCountReview: {
      controller: 'ORU_Inventory_Audit/fresh-audit/fresh-audit-count-review.controller',
      services: ['AnnualAuditServices'],
    },
  },
} satisfies FeatureRows
