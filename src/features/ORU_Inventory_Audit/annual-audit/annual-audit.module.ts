/*
 * Declares the addresses and parameters of the annual audit's screens, and gives them to the app
 * together with a loader for the screens themselves. The table is available at once, while the
 * states are imported only when `load` is called. The type of the same table is merged into the
 * app's `Features`, so one entry here serves both running code and type checking. The imports from
 * the audit's own folders are types, which vanish at run time and so don't load any screen early.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { CounterErrors } from '../services/progress.operations'
import type { PrecountAssignmentLocation } from './assign-precount/assignment'
import type { AuditedPrecount } from './precount-view/audited-precount'
import type { CountDetails } from './precount-view/count-details'
import type { PrecountLabel } from './precount-view/following-precounts/open-precount'

/**
 * Names after the `?` are parameters in the address. A screen that also takes whole objects has a
 * pair instead, whose second part lists their names and types through `live`, such as `counter`.
 * `as const` keeps the addresses as literal types; as plain strings they would tell the type
 * checker nothing about the parameters.
 */
const places = {
  startAnnualAudit: '/startAnnualAudit?state',
  annualSelectPrecount: '/annualSelectPrecount',
  annualPrecountScanAisle: '/annualPrecountScanAisle?fixtureType&view',
  annualPrecountScanItem: [
    '/annualPrecountScanItem?fixtureType',
    live<{ place: PrecountAssignmentLocation }>('place'),
  ],
  annualAuditFixtures: '/annualAuditFixtures?view&state',
  annualAuditAisleLoc: '/annualAuditAisleLoc?view&state&fixtureType',
  annualAuditScanItem: '/annualAuditScanItem?state&view',
  annualAuditReview: ['/annualAuditReview?view&state', live<AuditedPrecount>('mismatch', 'barcode')],
  annualAuditRecountEval: '/annualAuditRecountEval?view&state',
  annualAuditDepartment: '/annualAuditDepartment?view&state',
  annualAuditCountAudit: '/annualAuditCountAudit?dept&deptDesc&view&state',
  annualAuditLocation: '/annualAuditLocation?dept&deptDesc&state&view&locationType',
  annualAuditNotCounted: '/annualAuditNotCounted?state&view',
  annualAuditEditDetails: ['/annualAuditEditDetails', live<{ details: CountDetails }>('details')],
  annualAuditInventoryPrep: '/annualAuditInventoryPrep',
  annualAuditInventoryPrepDetail: '/annualAuditInventoryPrepDetail?view&fixtureType&state',
  annualAuditPrepStatus: ['/annualAuditPrepStatus?view', live<{ label: PrecountLabel }>('label')],
  annualAuditReprintScan: '/annualAuditReprintScan?view',
  annualAuditMAPM: '/annualAuditMAPM?view&state&percentage1&percentage2',
  annualAuditInventoryStatusZone: '/annualAuditInventoryStatusZone?state&percentage',
  annualAuditInventoryStatusTag: '/annualAuditInventoryStatusTag?tag&zoneid&zone',
  annualAuditServiceStatus: '/annualAuditServiceStatus',
  annualAuditCounterSummary: '/annualAuditCounterSummary?view',
  annualAuditInventoryCounterDetail: [
    '/annualAuditInventoryCounterDetail?state',
    live<{ counter: CounterErrors }>('counter'),
  ],
  annualAuditTagsCounted: ['/annualAuditTagsCounted?state', live<{ counter: CounterErrors }>('counter')],
} as const

/**
 * `satisfies` checks the shape without widening the type of `places`.
 */
export default { places, load: () => import('./annual-audit.states') } satisfies FeatureModule

/**
 * Declaration merging adds this feature to those declared elsewhere, so its key must be unique
 * among them.
 */
declare module '@/core/screens/place' {
  interface Features {
    'annual-audit': typeof places
  }
}
