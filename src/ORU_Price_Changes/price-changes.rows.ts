import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const locations = 'ORU_Price_Changes/price-changes-locations'
const activities = 'ORU_Price_Changes/price-changes-activities'
const business = 'ORU_Price_Changes/services/business-services'
const web = 'ORU_Price_Changes/services/web-services'
const adapters = 'ORU_Price_Changes/services/adapters'

const ofPlaces = [
  'PriceChangesLocationsServices',
  'PriceChangesUtilityServices',
  'PriceChangesActivitiesServices',
]
const ofTabs = ['PriceChangesActivitiesServices', 'PriceChangesUtilityServices']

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
    'price-changes-reprint': {
      controller: `${activities}/price-changes-reprint.controller`,
      services: ['PriceChangesUtilityServices'],
    },
    'price-changes-printer-setup': {
      controller: `${activities}/price-changes-printer-setup.controller`,
      services: [],
      widgets: ['Footer'],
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
    PriceChangesUtilityServices: [
      `${business}/price-changes-configuration.business-service`,
      `${business}/price-changes-context-menu.business-service`,
    ],
  },
} satisfies FeatureRows
