/*
 * Lists what each fresh production screen needs: the path of its controller, its services and,
 * where quantities are entered, the `QtyInput` widget. Screens that only choose, filter or set up
 * have an empty `services` list, while the item screens name the web service, whose file is given
 * once under `servicePaths`.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * The feature's root and not a subfolder, unlike a feature whose controllers sit together:
 * selection, filter, production and planning each add their own folder after it.
 */
const folder = 'ORU_Fresh_Production'
/**
 * Shared by reference between the item screens, so a second service added here would be listed for
 * all of them. A screen that alone needs another service should get an array of its own.
 */
const services = ['FreshProductionWebService']

export default {
  module: 'oru.freshProduction',
  states: {
    'fresh-production-department-selection': {
      controller: `${folder}/fresh-production-selection/fresh-production-department-selection.controller`,
      services: [],
    },
    'fresh-production-item-selection': {
      controller: `${folder}/fresh-production-selection/fresh-production-item-selection.controller`,
      services,
    },
    'fresh-production-filter': {
      controller: `${folder}/fresh-production-filter/fresh-production-filter.controller`,
      services: [],
    },
    'fresh-production-item-list-production': {
      controller: `${folder}/fresh-production-production/fresh-production-item-list-production.controller`,
      services,
      widgets: ['QtyInput'],
    },
    'fresh-production-item-production': {
      controller: `${folder}/fresh-production-production/fresh-production-item-production.controller`,
      services,
      widgets: ['QtyInput'],
    },
    'fresh-production-printer-setup': {
      controller: `${folder}/fresh-production-production/fresh-production-printer-setup.controller`,
      services: [],
    },
    'fresh-production-planning-department-selection': {
      controller: `${folder}/fresh-production-planning/fresh-production-planning-department-selection.controller`,
      services: [],
    },
    'fresh-production-planning-item-selection': {
      controller: `${folder}/fresh-production-planning/fresh-production-planning-item-selection.controller`,
      services,
    },
    'fresh-production-planning-item-list-production': {
      controller: `${folder}/fresh-production-planning/fresh-production-planning-item-list-production.controller`,
      services,
      widgets: ['QtyInput'],
    },
    'fresh-production-planning-item-production': {
      controller: `${folder}/fresh-production-planning/fresh-production-planning-item-production.controller`,
      services,
      widgets: ['QtyInput'],
    },
  },
  servicePaths: {
    FreshProductionWebService: [`${folder}/services/freshProduction.service`],
  },
} satisfies FeatureRows
