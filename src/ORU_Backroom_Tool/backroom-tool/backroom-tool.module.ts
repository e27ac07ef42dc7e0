/*
 * Names the screens of the backroom tool and imports their definitions only when load is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'backroomToolStart',
    'backroomToolDepts',
    'backroomToolBins',
    'backroomToolSwBins',
    'backroomToolMain',
    'backroomFreshMain',
    'backroom-tool-picks',
  ],
  load: () => import('./backroom-tool.states'),
} satisfies FeatureModule
