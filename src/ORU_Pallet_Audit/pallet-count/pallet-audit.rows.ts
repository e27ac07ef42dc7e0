/*
 * Plain data that gives, for each pallet audit state, the path of its controller and the names of
 * its services and widgets. PalletAuditServices is resolved to its two paths in servicePaths.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Pallet_Audit/pallet-count'
/**
 * This is a folder path, whereas `services` inside a state is a list of names.
 */
const services = 'ORU_Pallet_Audit/services'

export default {
  module: 'oru.palletAudit',
  states: {
    palletAuditCategory: {
      controller: `${folder}/pallet-count-category.controller`,
      services: [],
      widgets: ['Filter', 'Footer'],
    },
    palletCountLocation: {
      controller: `${folder}/pallet-count-location.controller`,
      services: ['PalletAuditServices'],
    },
    palletCountPallets: {
      controller: `${folder}/pallet-count-pallets.controller`,
      services: ['PalletAuditServices'],
      widgets: ['PalletList', 'Footer'],
    },
  },
  servicePaths: {
    PalletAuditServices: [
      `${services}/palletCount.service`,
      `${services}/adapters/palletCount-adapter.service`,
    ],
  },
} satisfies FeatureRows
