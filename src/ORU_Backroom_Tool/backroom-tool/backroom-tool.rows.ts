/*
 * Maps each screen of the backroom tool to its controller, services and widgets, and some of those
 * names on to the files behind them. It is plain data: the paths are strings without an extension,
 * and nothing here imports the files, so a moved file needs its path changed by hand.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Backroom_Tool/backroom-tool'

/**
 * The state names are the same as in the module's list and in the state definitions, so a new
 * screen has to be added in all three.
 */
export default {
  module: 'oru.backroomTool',
  states: {
    backroomToolStart: {
      controller: `${folder}/backroom-tool-start.controller`,
      services: ['BackroomToolServices'],
      widgets: ['nofServices', 'BinSearchService'],
    },
    backroomToolDepts: {
      controller: `${folder}/backroom-tool-depts.controller`,
      services: ['BackroomToolServices'],
      widgets: ['BinSearchService'],
    },
    backroomToolBins: {
      controller: `${folder}/backroom-tool-bins.controller`,
      services: ['BackroomToolServices'],
      widgets: ['BinList', 'BinSearchService'],
    },
    backroomToolSwBins: {
      controller: `${folder}/backroom-tool-sw-bins.controller`,
      services: ['BackroomToolServices'],
      widgets: ['BinList', 'BinSearchService'],
    },
    backroomToolMain: {
      controller: `${folder}/backroom-tool-main.controller`,
      services: ['BackroomToolServices'],
      widgets: ['nofServices', 'BinItemCard', 'BackroomToolBulk'],
    },
    backroomFreshMain: {
      controller: `${folder}/backroom-tool-fresh-main.controller`,
      services: ['BackroomToolServices'],
      widgets: ['BinItemCard', 'nofServices', 'BackroomToolBulk'],
    },
    'backroom-tool-picks': {
      controller: `${folder}/backroom-tool-picks.controller`,
      services: [],
      widgets: ['BinItemCard'],
    },
  },
  servicePaths: {
    BackroomToolServices: [
      'ORU_Backroom_Tool/services/backroomTool.service',
      'ORU_Backroom_Tool/services/adapters/backroomTool-adapter.service',
    ],
  },
  widgetPaths: {
    BackroomToolBulk: { path: `${folder}/backroom-tool-bulk.service` },
  },
} satisfies FeatureRows
