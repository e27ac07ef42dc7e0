import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const feature = 'ORU_Inventory_Audit'
const screens = `${feature}/annual-audit/precount-view`

export default {
  module: 'oru.annualAudit',
  states: {
    startAnnualAudit: {
      controller: `${screens}/annual-audit-start.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvAudit', 'InventoryPrint', 'InventoryMismatch'],
    },
    annualAuditEditDetails: {
      controller: `${screens}/annual-audit-edit-details.controller`,
      services: [],
      widgets: ['InvAuditDiscrepancyEdit'],
    },
  },
  servicePaths: {
    AnnualAuditServices: [
      `${feature}/services/annualAudit.service`,
      `${feature}/services/adapters/annualAudit-adapter.service`,
    ],
    CommonService: [`${feature}/services/common-service.service`],
  },
  widgetPaths: {
    InvAudit: { path: `${feature}/common/inventory-audit.constant` },
    InventoryMismatch: {
      path: `${feature}/common/inventory-audit-get-mismatch.service`,
      otherDeps: ['nofServices'],
    },
    InventoryPrint: { path: `${feature}/common/inventory-print.service` },
    InvAuditDiscrepancyEdit: {
      path: `${feature}/annual-audit/widgets/inv-audit-discrepancy-edit/inv-audit-discrepancy-edit.directive`,
    },
  },
} satisfies FeatureRows
