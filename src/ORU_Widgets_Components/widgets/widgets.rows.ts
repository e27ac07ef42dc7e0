/*
 * Lists, as plain data, the screens and widgets of `oru.widgets` with the paths of their code and
 * the other widgets they need. The names in `otherDeps` are keys of `widgetPaths` in the same
 * table, so needs can be followed from row to row: `WorkPick` names `QtyInput`, which names
 * `CountsBulkAddPopup`. Renaming a key therefore means renaming it in those lists too.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Both prefixes are text and not imports, so a folder that moves has to be changed here as well.
 */
const components = 'ORU_Widgets_Components/components'
/**
 * The row of `BinList`, for one, comes out as
 * "ORU_Widgets_Components/widgets/bin-list/bin-list.directive", without a file extension.
 */
const widgets = 'ORU_Widgets_Components/widgets'

/** The widgets that every feature may name. */
export default {
  module: 'oru.widgets',
  states: {
    deptsFilter: { controller: `${widgets}/depts-filter/depts-filter.controller`, services: [] },
    'print-mod-label': {
      controller: `${widgets}/mod-print/print-mod-label.controller`,
      services: [],
      widgets: ['LocationBar'],
    },
  },
  widgetPaths: {
    AuditWeightCount: { path: `${widgets}/audit-weight-count/audit-weight-count.directive` },
    BinItemCard: {
      path: `${widgets}/bin-item-card/bin-item-card.directive`,
      otherDeps: ['QtyInput'],
    },
    BinList: { path: `${widgets}/bin-list/bin-list.directive` },
    BinSearchService: { path: `${components}/bins/bin-search.service` },
    CaseEach: { path: `${widgets}/case-each-calc/case-each-calc.directive` },
    CountsBulkAddPopup: { path: `${components}/bulk-add-popup/counts-bulk-add-popup.service` },
    DatePopup: { path: `${widgets}/filter/date-popup.directive` },
    ExpDateInput: { path: `${widgets}/exp-date/exp-date.directive` },
    Filter: { path: `${widgets}/filter/filter.directive`, otherDeps: ['Footer'] },
    Footer: { path: `${widgets}/kv-footer/kv-footer.directive` },
    ItemList: { path: `${widgets}/item-list/item-list.directive`, otherDeps: ['CaseEach'] },
    LocationBar: { path: `${widgets}/location-bar/location-bar.directive` },
    PalletList: { path: `${widgets}/pallet-list/pallet-list.directive` },
    PrintModLabel: { path: `${widgets}/mod-print/print-mod-label.service` },
    nofServices: { path: 'ORU_Mobile/services/nof.service' },
    QtyInput: { path: `${widgets}/qty-input/qty-input.directive`, otherDeps: ['CountsBulkAddPopup'] },
    RefactoredQtyInput: {
      path: `${widgets}/refactored-qty-input/refactored-qty-input.directive`,
      otherDeps: ['CountsBulkAddPopup'],
    },
    WorkPick: { path: `${widgets}/work-pick/work-pick-flow.service`, otherDeps: ['CaseEach', 'QtyInput'] },
  },
} satisfies FeatureRows
