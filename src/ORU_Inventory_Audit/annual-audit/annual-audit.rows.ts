/*
 * Describes the annual audit screens as plain data: for each state, the path of its controller and
 * the names of the services and widgets that go with it. A state gives names, not paths, for the
 * latter two; servicePaths and widgetPaths turn such names into file paths, and a widget entry may
 * name further widgets in otherDeps. The names are matched as strings, so a key changed in one
 * place must be changed wherever it is listed. Nothing runs here beyond building the path strings
 * and the default export.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Root of the paths below, written without a leading slash or alias and without a file extension.
 * The two folder constants that follow start with it as well, so changing it moves controllers,
 * services and widgets together.
 */
const feature = 'ORU_Inventory_Audit'
/**
 * For startAnnualAudit the template gives
 * 'ORU_Inventory_Audit/annual-audit/precount-view/annual-audit-start.controller'. A file name does
 * not always follow its state name: annualAuditAisleLoc points to annual-audit-loc.controller and
 * annualAuditMAPM to annual-audit-recountMapm.controller, so a path cannot be derived from the
 * key.
 */
const screens = `${feature}/annual-audit/precount-view`
/**
 * Used by annualSelectPrecount, annualPrecountScanAisle and annualPrecountScanItem. A controller
 * moved between the two folders needs its row switched to the other constant, because the paths
 * are plain strings that the type check cannot compare with the files on disk.
 */
const assigning = `${feature}/annual-audit/assign-precount`

/**
 * Widget needs chain through otherDeps: annualAuditInventoryStatusTag lists TagStatus, which needs
 * InvAuditDiscrepancyEdit, which needs AddRecount, which needs QtyInput, and the state names only
 * the first of these. Names such as nofServices, Footer and DonutGraph have no entry in
 * widgetPaths. A service maps to an array because one name can stand for several files:
 * AnnualAuditServices has two, CommonService one. A state without widgets leaves that key out,
 * while services is given even when empty. `satisfies` checks the shape yet keeps the exact keys
 * in the inferred type.
 */
export default {
  module: 'oru.annualAudit',
  states: {
    startAnnualAudit: {
      controller: `${screens}/annual-audit-start.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvAudit', 'InventoryPrint', 'InventoryMismatch'],
    },
    annualSelectPrecount: {
      controller: `${assigning}/annual-audit-select-precount.controller`,
      services: [],
    },
    annualPrecountScanAisle: {
      controller: `${assigning}/annual-audit-scan-aisle.controller`,
      services: [],
    },
    annualPrecountScanItem: {
      controller: `${assigning}/annual-audit-precount-scan-item.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['nofServices'],
    },
    annualAuditFixtures: {
      controller: `${screens}/annual-audit-fixtures.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['Footer'],
    },
    annualAuditAisleLoc: {
      controller: `${screens}/annual-audit-loc.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['Footer'],
    },
    annualAuditScanItem: {
      controller: `${screens}/annual-audit-scan-item.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvAuditList', 'nofServices', 'InvAudit', 'InvAuditTimer'],
    },
    annualAuditReview: {
      controller: `${screens}/annual-audit-review.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvAuditMismatchList'],
    },
    annualAuditRecountEval: {
      controller: `${screens}/annual-audit-recount-eval.controller`,
      services: ['AnnualAuditServices'],
      widgets: ['InvAudit', 'InvAuditMismatchList', 'nofServices'],
    },
    annualAuditDepartment: {
      controller: `${screens}/annual-audit-department.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
    },
    annualAuditCountAudit: {
      controller: `${screens}/annual-audit-count-audit.controller`,
      services: [],
      widgets: ['InvAudit'],
    },
    annualAuditLocation: {
      controller: `${screens}/annual-audit-location.controller`,
      services: [],
      widgets: ['InvAudit'],
    },
    annualAuditNotCounted: {
      controller: `${screens}/annual-audit-not-counted.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvtAuditNewCount', 'nofServices', 'InvAuditTimer'],
    },
    annualAuditEditDetails: {
      controller: `${screens}/annual-audit-edit-details.controller`,
      services: [],
      widgets: ['InvAuditDiscrepancyEdit'],
    },
    annualAuditInventoryPrep: {
      controller: `${screens}/annual-audit-inventory-prep.controller`,
      services: [],
      widgets: ['InvAuditPrep', 'DonutGraph'],
    },
    annualAuditInventoryPrepDetail: {
      controller: `${screens}/annual-audit-inventory-prep-detail.controller`,
      services: ['AnnualAuditServices'],
      widgets: ['InvAuditPrepDetail'],
    },
    annualAuditPrepStatus: {
      controller: `${screens}/annual-audit-prep-status.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['InvAudit', 'nofServices'],
    },
    annualAuditReprintScan: {
      controller: `${screens}/annual-audit-reprint-scan.controller`,
      services: ['AnnualAuditServices'],
    },
    annualAuditMAPM: {
      controller: `${screens}/annual-audit-recountMapm.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['DonutGraph'],
    },
    annualAuditInventoryStatusZone: {
      controller: `${screens}/annual-audit-inventory-status-zone.controller`,
      services: ['AnnualAuditServices'],
      widgets: ['InvAuditZoneSummary', 'Footer'],
    },
    annualAuditInventoryStatusTag: {
      controller: `${screens}/annual-audit-inventory-status-tag.controller`,
      services: [],
      widgets: ['TagStatus', 'DonutGraph', 'nofServices'],
    },
    annualAuditServiceStatus: {
      controller: `${screens}/annual-audit-service-status.controller`,
      services: ['AnnualAuditServices', 'CommonService'],
      widgets: ['DonutGraph'],
    },
    annualAuditCounterSummary: {
      controller: `${screens}/annual-audit-counter-summary.controller`,
      services: ['AnnualAuditServices'],
      widgets: ['InvAudit'],
    },
    annualAuditInventoryCounterDetail: {
      controller: `${screens}/annual-audit-inventory-counter-detail.controller`,
      services: ['AnnualAuditServices'],
    },
    annualAuditTagsCounted: {
      controller: `${screens}/annual-audit-tags-counted.controller`,
      services: ['AnnualAuditServices'],
      widgets: ['InventoryPrint'],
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
    InvAuditList: {
      path: `${feature}/annual-audit/widgets/inv-audit-list/inv-audit-list.directive`,
      otherDeps: ['CountsBulkAddPopup'],
    },
    InvAuditPrep: { path: `${feature}/annual-audit/widgets/inv-audit-prep/inv-audit-prep.directive` },
    InvAuditPrepDetail: {
      path: `${feature}/annual-audit/widgets/inv-audit-prep-detail/inv-audit-prep-detail.directive`,
    },
    InvAuditZoneSummary: {
      path: `${feature}/annual-audit/widgets/inv-audit-zone-summary/inv-audit-zone-summary.directive`,
    },
    TagStatus: {
      path: `${feature}/annual-audit/widgets/inv-audit-status-tag/tag-status.directive`,
      otherDeps: ['InvAuditDiscrepancyEdit'],
    },
    InvAuditTimer: { path: `${feature}/annual-audit/widgets/inv-audit-timer/inv-audit-timer.directive` },
    InvAuditDiscrepancyEdit: {
      path: `${feature}/annual-audit/widgets/inv-audit-discrepancy-edit/inv-audit-discrepancy-edit.directive`,
      otherDeps: ['AddRecount'],
    },
    InvAuditMismatchList: {
      path: `${feature}/annual-audit/widgets/inv-audit-mismatch-list/inv-audit-mismatch-list.directive`,
    },
    AddRecount: {
      path: `${feature}/annual-audit/widgets/inv-audit-add-recount/inv-audit-add-recount.service`,
      otherDeps: ['QtyInput'],
    },
    InvtAuditNewCount: {
      path: `${feature}/annual-audit/widgets/inv-audit-edit-count/inv-audit-edit-count.directive`,
      otherDeps: ['CountsBulkAddPopup'],
    },
  },
} satisfies FeatureRows
