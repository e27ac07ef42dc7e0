/*
 * Maps each binning screen to the path of its controller and to the names of the services and
 * widgets it uses. A name under `services` is looked up in `servicePaths`, which gives the files
 * behind it: the service first, then its adapter. The paths are plain strings and not imports, so
 * a controller that is moved or renamed needs its row changed by hand.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Without the "@/" prefix and without an extension: the row of `binningMain` reads
 * "ORU_Binning/binning/binning-main.controller".
 */
const folder = 'ORU_Binning/binning'

export default {
  module: 'oru.binning',
  states: {
    binningEnterBin: {
      controller: `${folder}/binning-enter-bin.controller`,
      services: [],
      widgets: ['BinList'],
    },
    binningMain: {
      controller: `${folder}/binning-main.controller`,
      services: ['BinningServices'],
      widgets: ['ItemList', 'Footer'],
    },
    binListSearch: {
      controller: `${folder}/bin-list-search.controller`,
      services: [],
      widgets: ['BinList'],
    },
    moveItemBinList: {
      controller: `${folder}/move-item-bin-list.controller`,
      services: ['BinningServices'],
      widgets: ['BinList'],
    },
    'start-binning': {
      controller: `${folder}/search-pallet.controller`,
      services: [],
      widgets: ['PalletList', 'Footer', 'CommonAisleService'],
    },
    'select-pallet': {
      controller: `${folder}/bin-pallet-search.controller`,
      services: ['BinningServices'],
      widgets: ['PalletList', 'CommonAisleService'],
    },
    'multi-bin-select': {
      controller: `${folder}/multi-bin-select.controller`,
      services: ['BinningServices'],
      widgets: ['BinList'],
    },
  },
  servicePaths: {
    BinningServices: [
      'ORU_Binning/services/binning.service',
      'ORU_Binning/services/adapters/binning-adapter.service',
    ],
  },
} satisfies FeatureRows
