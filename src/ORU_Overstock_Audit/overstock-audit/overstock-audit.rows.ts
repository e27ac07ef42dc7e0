/*
 * Plain data that gives, for each overstock audit state, the path of its controller and the names
 * of the services and widgets that go with it. servicePaths and widgetPaths hold the paths for
 * some of those names; Filter, Footer, DatePopup and DonutGraph stand by name alone. `satisfies`
 * checks the shape and still keeps the narrower type of the object.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Overstock_Audit/overstock-audit'
/**
 * One array shared by the four states, so changing it in place would change it for each of them.
 */
const services = ['OverstockAuditServices']

export default {
  module: 'oru.overstockAudit',
  states: {
    overstockAuditMain: {
      controller: `${folder}/overstock-audit-main.controller`,
      services,
      widgets: ['Footer', 'StockStatusData'],
    },
    overstockAuditResults: {
      controller: `${folder}/overstock-audit-results.controller`,
      services,
      widgets: ['Filter', 'DatePopup', 'DonutGraph', 'StockStatusService'],
    },
    overstockAuditCatResults: {
      controller: `${folder}/overstock-audit-category-results.controller`,
      services,
      widgets: ['DonutGraph', 'StockStatusService'],
    },
    overstockAuditItemView: {
      controller: `${folder}/overstock-audit-itemview.controller`,
      services,
      widgets: ['StockStatusData'],
    },
  },
  servicePaths: {
    OverstockAuditServices: [
      'ORU_Overstock_Audit/services/overstockAudit.service',
      'ORU_Overstock_Audit/services/adapters/overstockAudit-adapter.service',
    ],
  },
  widgetPaths: {
    StockStatusData: { path: 'ORU_Mobile/services/overstock-audit-stockstatus.data' },
    StockStatusService: { path: 'ORU_Mobile/services/overstock-services.service' },
  },
} satisfies FeatureRows
