/*
 * Describes, as plain data, what each aisle location state is made of: its controller, its
 * services and its widgets, all by name or path. The names are resolved through the path tables at
 * the end, so a service or widget that is renamed in a state must be renamed there too. Nothing is
 * imported here but a type.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Controller paths are built on this, for example
 * "ORU_Aisle_Location/aisle-loc/aisle-loc-zone.controller". They are strings, so the compiler
 * won't notice when a file moves.
 */
const folder = 'ORU_Aisle_Location/aisle-loc'
/**
 * Seven states share this one array, so a change made to it in place would reach them all.
 */
const services = ['AisleLocationServices']

export default {
  module: 'oru.aisleLoc',
  states: {
    aisleLocZone: {
      controller: `${folder}/aisle-loc-zone.controller`,
      services,
      widgets: ['Footer', 'aisleLocationPrint'],
    },
    aisleLocAisle: {
      controller: `${folder}/aisle-loc-aisle.controller`,
      services,
      widgets: ['QtyInput', 'Footer', 'aisleLocationPrint'],
    },
    aisleLocSection: {
      controller: `${folder}/aisle-loc-section.controller`,
      services,
      widgets: ['QtyInput', 'Footer', 'aisleLocationPrint'],
    },
    aisleLocSetup: {
      controller: `${folder}/aisle-loc-setup.controller`,
      services,
      widgets: ['Footer', 'aisleLocationPrint'],
    },
    aisleLocSetupAdd: {
      controller: `${folder}/aisle-loc-setup-add.controller`,
      services,
      widgets: ['Footer'],
    },
    aisleLocScanMod: {
      controller: `${folder}/aisle-loc-scan-mod.controller`,
      services,
      widgets: ['Footer'],
    },
    aisleLocUnconfirmedMod: {
      controller: `${folder}/aisle-loc-unconfirmed-mod.controller`,
      services,
      widgets: ['Footer'],
    },
    aisleLocFlexItem: {
      controller: `${folder}/aisle-loc-flex-item.controller`,
      services: [],
      widgets: ['aisleLocationPrint'],
    },
    aisleLocPrint: {
      controller: `${folder}/aisle-loc-print.controller`,
      services: [],
      widgets: ['AisleLocIndicator', 'Footer'],
    },
  },
  servicePaths: {
    AisleLocationServices: [
      'ORU_Aisle_Location/services/aisleLocation.service',
      'ORU_Aisle_Location/services/adapters/aisleLocation-adapter.service',
    ],
  },
  widgetPaths: {
    aisleLocationPrint: { path: 'ORU_Widgets_Components/widgets/aisle-loc-print/aisle-loc-print.service' },
    AisleLocIndicator: { path: 'ORU_Widgets_Components/widgets/al-indicator/al-indicator.directive' },
  },
} satisfies FeatureRows
