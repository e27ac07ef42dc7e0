/*
 * Gives the backroom tool's screens their addresses and loads their code only on demand. The
 * merged `Features` interface makes the names and parameters known to the type checker.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { FreshFreightResult } from '../services/adapters/backroomTool-adapter.service'

/**
 * `as const` keeps the addresses as literal types, so parameter names can be read from them.
 */
const places = {
  backroomToolStart: '/backroomToolStart',
  backroomToolDepts: '/backroomToolDepts',
  backroomToolBins: '/backroomToolBins?deptNbr',
  backroomToolSwBins: '/backroomToolSwBins?deptNbr&backState&desc&sectionID&zone&aisle&section',
  backroomToolMain:
    '/backroomToolMain?sgln&sensitivityLevel&backState&binName&inlsgln&view&binType&packingLevel',
  backroomFreshMain: ['/new-fresh-main?upc', live<{ oruItem: FreshFreightResult }>('oruItem')],
  'backroom-tool-picks': '/backroom-tool-picks?sgln',
} as const

export default { places, load: () => import('./backroom-tool.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    'backroom-tool': typeof places
  }
}
