/*
 * Plain data that gives, for each picking state, the path of its controller and the names of the
 * services and widgets that go with it. The states share PickingServices, whose two paths stand
 * once in servicePaths. Of the widgets, only CreateWorkPick is given a path here; the others stand
 * by name alone.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Picking/picking'

export default {
  module: 'oru.picking',
  states: {
    pickingDepts: {
      controller: `${folder}/picking-depts.controller`,
      services: ['PickingServices'],
      widgets: ['CreateWorkPick', 'Filter', 'Footer'],
    },
    pickingBins: {
      controller: `${folder}/picking-bins.controller`,
      services: ['PickingServices'],
      widgets: ['CreateWorkPick', 'BinList'],
    },
    pickingMainTallis: {
      controller: `${folder}/picking-main-tallis.controller`,
      services: ['PickingServices'],
      widgets: ['CreateWorkPick', 'PalletList', 'CommonAisleService'],
    },
    pickingMainKorvo: {
      controller: `${folder}/picking-main-korvo.controller`,
      services: ['PickingServices'],
      widgets: ['WorkPick', 'BinItemCard'],
    },
  },
  servicePaths: {
    PickingServices: [
      'ORU_Picking/services/picking.service',
      'ORU_Picking/services/adapters/picking-adapter.service',
    ],
  },
  widgetPaths: {
    CreateWorkPick: { path: 'ORU_Mobile/services/create-and-work-pick.service' },
  },
} satisfies FeatureRows
