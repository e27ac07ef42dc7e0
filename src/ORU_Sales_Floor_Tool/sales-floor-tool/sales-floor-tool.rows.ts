/*
 * Describes as plain data what each sales floor screen needs: its controller, its services and its
 * widgets. The entries refer to one another by name. A state lists service names that servicePaths
 * turns into paths, and widget names that widgetPaths turns into paths; a widget may in turn name
 * further widgets in otherDeps and services in serviceDeps. The paths are strings and not imports,
 * so the compiler does not notice when a file they point to is moved or renamed.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Prefix of the controllers and of the two pick flows, CreatePickFlow and PickOnDemand, which lie
 * beside the item screen and not among the shared widgets. Like the other paths here it has no
 * '@/' in front and no file extension at the end.
 */
const folder = 'ORU_Sales_Floor_Tool/sales-floor-tool'
/**
 * Prefix of the other widget paths. BarGraph, for one, becomes
 * 'ORU_Widgets_Components/widgets/graphs/bar-graph.directive'.
 */
const widgets = 'ORU_Widgets_Components/widgets'

/**
 * Shared by the states activities and multi-sku-counts, which run on the same controller and
 * differ in their page. Both keys point to this one object, so a service or widget added here
 * reaches both; a need of just one of them calls for an entry of its own.
 */
const countFlow = {
  controller: `${folder}/activities-flow.controller`,
  services: ['ActivityServices'],
  widgets: ['BinList'],
}

/**
 * Common to the two edit-inventory states, which spread it into arrays of their own. With its 6
 * names, edit-inventory comes to 9 widgets and edit-inventory-tallis-and-intl, which adds only
 * ActivityCard, to 7. A name added here reaches both.
 */
const countedItem = [
  'ItemInfoHeader',
  'QtyInput',
  'TallisLocationCard',
  'LocationCard',
  'AlertsCard',
  'HeaderStaticAlert',
]

/**
 * The state keys are the same 17 names that the feature module lists and the state definitions
 * register, so adding or renaming a screen means changing all three. To see what a state needs,
 * follow the names: edit-inventory lists ActivityCard, whose entry adds InfoCard, ScatterGraph and
 * ItemLookupServices; InfoCard then stands for three directive paths, and ItemLookupServices for a
 * service and its adapter. The satisfies clause checks the shape of the table yet keeps its exact
 * keys and values in the exported type.
 */
export default {
  module: 'oru.salesFloorTool',
  states: {
    'main-sales-floor-tool': {
      controller: `${folder}/main-sales-floor-tool.controller`,
      services: [],
      widgets: [],
    },
    'sales-floor-tool': { controller: `${folder}/sales-floor-tool.controller`, services: [], widgets: [] },
    'sales-floor-tool.activities-dept-list': {
      controller: `${folder}/activities-dept-list.controller`,
      services: ['ActivityServices'],
      widgets: [],
    },
    activities: countFlow,
    'multi-sku-counts': countFlow,
    'activities-dept-item-list': {
      controller: `${folder}/activities-dept-item-list.controller`,
      services: ['ActivityServices'],
      widgets: [],
    },
    'activities-bin-search': {
      controller: `${folder}/activities-bin-search-list.controller`,
      services: [],
      widgets: ['BinList'],
    },
    'edit-inventory': {
      controller: `${folder}/edit-inventory.controller`,
      services: ['ActivityServices', 'ItemLookupServices'],
      widgets: [...countedItem, 'UncappedBinsCard', 'ActivityCard', 'TotalOnHandFooter'],
    },
    'edit-inventory-tallis-and-intl': {
      controller: `${folder}/edit-inventory-tallis-and-intl.controller`,
      services: ['ActivityServices', 'ItemLookupServices'],
      widgets: [...countedItem, 'ActivityCard'],
    },
    'counts-on-demand-dept-list': {
      controller: `${folder}/counts-on-demand-dept-list.controller`,
      services: ['ActivityServices'],
      widgets: ['HeaderStaticAlert'],
    },
    'item-lookup': {
      controller: `${folder}/item-info.controller`,
      services: ['ItemLookupServices'],
      widgets: [
        'ItemInfoHeader',
        'AlertsCard',
        'ItemInfoFooter',
        'InventoryCard',
        'MarkdownCard',
        'ReplenishmentCard',
        'TallisReplenishmentCard',
        'SalesCard',
        'ActivityCard',
        'TallisLocationCard',
        'LocationCard',
        'CreatePickFlow',
        'PickOnDemand',
      ],
    },
    'manual-order-main': {
      controller: `${folder}/manual-order-main.controller`,
      services: ['ItemLookupServices'],
      widgets: [],
    },
    'vml-item-reprint': {
      controller: `${folder}/vml-item-reprint.controller`,
      services: [],
      widgets: [],
    },
    'sw-item-lookup': {
      controller: `${folder}/section-work-edit-overstated.controller`,
      services: ['ItemLookupServices'],
      widgets: ['ItemInfoHeader', 'InventoryCard'],
    },
    'items-in-xref': {
      controller: `${folder}/items-in-xref.controller`,
      services: ['ItemLookupServices'],
      widgets: [],
    },
    'create-local-70-type': {
      controller: `${folder}/create-local-70-type.controller`,
      services: [],
      widgets: ['HeaderStaticAlert'],
    },
    'create-local-70-type-vendor': {
      controller: `${folder}/create-local-70-type-vendor.controller`,
      services: [],
      widgets: ['HeaderStaticAlert'],
    },
  },
  servicePaths: {
    ActivityServices: [
      'ORU_Sales_Floor_Tool/services/activity.service',
      'ORU_Sales_Floor_Tool/services/adapters/activity-adapter.service',
    ],
    ItemLookupServices: [
      'ORU_Sales_Floor_Tool/services/itemLookup.service',
      'ORU_Sales_Floor_Tool/services/adapters/itemLookup-adapter.service',
    ],
  },
  widgetPaths: {
    InfoCard: {
      path: [
        `${widgets}/info-card/info-card.directive`,
        `${widgets}/info-card/info-card-expanded.directive`,
        `${widgets}/info-card/info-card-primary.directive`,
      ],
    },
    BarGraph: { path: `${widgets}/graphs/bar-graph.directive` },
    DonutGraph: { path: `${widgets}/graphs/donut-graph.directive` },
    ScatterGraph: { path: `${widgets}/graphs/scatter-plot.directive` },
    ItemInfoHeader: {
      path: `${widgets}/item-info-header/item-info-header.directive`,
      otherDeps: ['InfoCard'],
    },
    AlertsCard: { path: `${widgets}/item-alerts-card/item-alerts-card.directive`, otherDeps: ['InfoCard'] },
    InventoryCard: {
      path: `${widgets}/item-inventory-card/item-inventory-card.directive`,
      otherDeps: ['InfoCard', 'DonutGraph', 'CountsBulkAddPopup'],
    },
    LocationCard: {
      path: `${widgets}/item-location-card/item-location-card.directive`,
      otherDeps: ['InfoCard', 'PrintModLabel'],
    },
    TallisLocationCard: {
      path: `${widgets}/tallis-item-location-card/tallis-item-location-card.directive`,
      otherDeps: ['InfoCard'],
    },
    MarkdownCard: {
      path: `${widgets}/item-markdown-card/item-markdown-card.directive`,
      otherDeps: ['InfoCard'],
    },
    ReplenishmentCard: {
      path: `${widgets}/item-replenishment-card/item-replenishment-card.directive`,
      otherDeps: ['InfoCard'],
    },
    TallisReplenishmentCard: {
      path: `${widgets}/tallis-item-replenishment-card/tallis-item-replenishment-card.directive`,
      otherDeps: ['InfoCard'],
    },
    SalesCard: {
      path: `${widgets}/item-sales-card/item-sales-card.directive`,
      otherDeps: ['InfoCard', 'BarGraph'],
    },
    ActivityCard: {
      path: `${widgets}/item-activity-card/item-activity-card.directive`,
      otherDeps: ['InfoCard', 'ScatterGraph'],
      serviceDeps: ['ItemLookupServices'],
    },
    TotalOnHandFooter: { path: `${widgets}/total-on-hand-footer/total-on-hand-footer.directive` },
    UncappedBinsCard: { path: `${widgets}/uncapped-bins-card/uncapped-bins-card.directive` },
    ItemInfoFooter: { path: `${widgets}/item-info-footer/item-info-footer.directive` },
    ItemInfoBasicCard: {
      path: `${widgets}/item-info-basic-card/item-info-basic-card.directive`,
      otherDeps: ['QtyInput'],
    },
    CreatePickFlow: {
      path: `${folder}/item-on-screen/create-pick-flow`,
      otherDeps: ['CaseEach', 'QtyInput'],
    },
    PickOnDemand: { path: `${folder}/item-on-screen/pick-on-demand-flow` },
    HeaderStaticAlert: { path: `${widgets}/header-static-alert/header-static-alert.directive` },
  },
} satisfies FeatureRows
