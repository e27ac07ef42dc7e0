/*
 * Describes the price change screens as plain data: which controller, services and widgets belong
 * to each state, and which source files make up each service. A state names its services, and
 * servicePaths resolves those names to files, so a name used above must match a key below.
 * Everything is a string rather than an import, so reading this table loads none of the named
 * files, and the module resolver does not notice when one is moved or renamed.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * These folders carry no alias, no leading slash and no trailing slash; the templates below add
 * the slash before the file name, and the paths end without an extension.
 */
const locations = 'ORU_Price_Changes/price-changes-locations'
const activities = 'ORU_Price_Changes/price-changes-activities'
const storeInitiated = 'ORU_Price_Changes/price-changes-store-initiated'
const clearanceTool = 'ORU_Price_Changes/price-changes-clearance-tool'
const business = 'ORU_Price_Changes/services/business-services'
const web = 'ORU_Price_Changes/services/web-services'
const adapters = 'ORU_Price_Changes/services/adapters'

/**
 * Shared by the department and aisle screens and by the clearance tool's activities, so a change
 * here reaches all three states.
 */
const ofPlaces = [
  'PriceChangesLocationsServices',
  'PriceChangesUtilityServices',
  'PriceChangesActivitiesServices',
]
/**
 * Also spread into the list for store-initiated prices, so adding a service here gives it to those
 * screens too.
 */
const ofTabs = ['PriceChangesActivitiesServices', 'PriceChangesUtilityServices']
/**
 * Comes out as three names: the store-initiated services first, then the activities and utility
 * services.
 */
const ofStorePrices = ['PriceChangesStoreInitiatedServices', ...ofTabs]

/**
 * For example, price-changes-print-tab takes ofTabs, whose PriceChangesActivitiesServices leads to
 * three files: business service, web service and adapter. The first is
 * ORU_Price_Changes/services/business-services/price-changes-activities.business-service. The
 * closing satisfies checks the shape without replacing the inferred type by FeatureRows.
 */
export default {
  module: 'oru.priceChanges',
  states: {
    'price-changes-departments': {
      controller: `${locations}/price-changes-departments.controller`,
      services: ofPlaces,
    },
    'price-changes-aisles': {
      controller: `${locations}/price-changes-aisles.controller`,
      services: ofPlaces,
    },
    'price-changes-pre-work-tab': {
      controller: `${activities}/price-changes-pre-work-tab.controller`,
      services: ofTabs,
      widgets: ['QtyInput'],
    },
    'price-changes-print-tab': {
      controller: `${activities}/price-changes-print-tab.controller`,
      services: ofTabs,
      widgets: ['QtyInput'],
    },
    'price-changes-financial-count': {
      controller: `${activities}/price-changes-financial-count.controller`,
      services: ['PriceChangesActivitiesServices'],
      widgets: ['LocationCard', 'RefactoredQtyInput', 'CountsBulkAddPopup', 'ItemInfoHeader'],
    },
    'price-changes-reprint': {
      controller: `${activities}/price-changes-reprint.controller`,
      services: ['PriceChangesUtilityServices'],
    },
    'price-changes-printer-setup': {
      controller: `${activities}/price-changes-printer-setup.controller`,
      services: [],
      widgets: ['Footer'],
    },
    'price-changes-store-initiated-landing': {
      controller: `${storeInitiated}/price-changes-store-initiated-landing.controller`,
      services: ofStorePrices,
      widgets: ['ItemInfoHeader'],
    },
    'price-changes-store-initiated-creation': {
      controller: `${storeInitiated}/price-changes-store-initiated-creation.controller`,
      services: ofStorePrices,
      widgets: ['LocationCard', 'RefactoredQtyInput', 'ItemInfoHeader'],
    },
    'price-changes-store-initiated-review': {
      controller: `${storeInitiated}/price-changes-store-initiated-review.controller`,
      services: ofStorePrices,
      widgets: ['LocationCard', 'RefactoredQtyInput', 'ItemInfoHeader'],
    },
    'price-changes-clearance-tool-activities': {
      controller: `${clearanceTool}/price-changes-clearance-tool-activities.controller`,
      services: ofPlaces,
      widgets: ['QtyInput'],
    },
  },
  servicePaths: {
    PriceChangesLocationsServices: [
      `${business}/price-changes-locations.business-service`,
      `${web}/price-changes-locations.web-service`,
      `${adapters}/price-changes-locations-adapter.service`,
    ],
    PriceChangesActivitiesServices: [
      `${business}/price-changes-activities.business-service`,
      `${web}/price-changes-activities.web-service`,
      `${adapters}/price-changes-activities-adapter.service`,
    ],
    PriceChangesStoreInitiatedServices: [
      `${business}/price-changes-store-initiated.business-service`,
      `${web}/price-changes-store-initiated.web-service`,
      `${adapters}/price-changes-store-initiated-adapter.service`,
    ],
    PriceChangesUtilityServices: [
      `${business}/price-changes-configuration.business-service`,
      `${business}/price-changes-context-menu.business-service`,
    ],
  },
} satisfies FeatureRows
