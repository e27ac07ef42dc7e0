/*
 * Combines two replies of the store, all open work and the late part of it, into one list for the
 * screens. Both requests run at the same time, and if either fails, the whole call fails. The list
 * of all work decides which places appear: a place without a late entry gets 0, and one that is
 * only in the late list is left out.
 */
import { user } from '@/core/user'
import type { AisleSummary, DepartmentEntry } from '../adapters/price-changes-locations-adapter.service'
import { toldOfPrices } from '../telling'
import { PriceChangesLocationsWebService } from '../web-services/price-changes-locations.web-service'
import { PriceChangesConfigurationService } from './price-changes-configuration.business-service'

const { locationWorkTypes } = PriceChangesConfigurationService
const ofApp = { application_name: 'ORU' }

/** The pending work of departments and aisles, and how much of it is late. */
export const PriceChangesLocationsBusinessService = {
  getPriceChangesPermittedStatus: () =>
    toldOfPrices(PriceChangesLocationsWebService.getPriceChangesPermittedStatus, {}, ofApp),

  getPriceChangesDepartments: () =>
    getDepartments(locationWorkTypes.allExceptions(), locationWorkTypes.priceChanges()),

  /** Undefined if clearances have no screen of their own. */
  getClearanceDepartments: () =>
    PriceChangesConfigurationService.clearanceToolEnabled()
      ? getDepartments(locationWorkTypes.clearances(), locationWorkTypes.clearances())
      : undefined,

  async getPriceChangesAisles(deptNum: string): Promise<AisleSummary> {
    // Only the first request goes through the usage log. The second is called directly, so it must
    // be given the user here.
    const [all, late] = await Promise.all([
      toldOfPrices(
        PriceChangesLocationsWebService.getAislesWithExceptions,
        { deptNum, workTypes: locationWorkTypes.allExceptions() },
        { ...ofApp, deptNum },
      ),
      PriceChangesLocationsWebService.getAislesWithLatePriceChanges({
        user: user.getUser(),
        deptNum,
        workTypes: locationWorkTypes.priceChanges(),
      }),
    ])
    const aisles = all.aisles.map((at) => {
      // Zone and aisle must both match, since A 12 and B 12 are different places.
      const same = late.aisles.find(({ zone, aisle }) => zone === at.zone && aisle === at.aisle)
      return { ...at, late: same?.late ?? 0 }
    })
    aisles.sort(byPlace)
    return { aisles, unlocated: { ...all.unlocated, late: late.unlocated.late } }
  },
}

async function getDepartments(workTypes: string[], lateWorkTypes: string[]) {
  const [all, late] = await Promise.all([
    toldOfPrices(PriceChangesLocationsWebService.getDepartmentsWithExceptions, { workTypes }, ofApp),
    PriceChangesLocationsWebService.getDepartmentsWithLatePriceChanges({
      user: user.getUser(),
      workTypes: lateWorkTypes,
    }),
  ])
  // The two lists are matched by the names of the departments.
  const lateOf = ({ deptNbr, deptName }: DepartmentEntry) =>
    late.departments.find((other) => (deptName ? other.deptName === deptName : other.deptNbr === deptNbr))
      ?.late ?? 0
  // The flag looks at the late list itself, so it can be true even if no department shown has late
  // work.
  return {
    total: all.total,
    hasLatePriceChanges: late.departments.length > 0,
    departments: all.departments.map((dept) => ({ ...dept, late: lateOf(dept) })),
  }
}

interface Place {
  zone: string
  aisle: string
}

function byPlace(one: Place, other: Place) {
  if (one.zone !== other.zone) return one.zone < other.zone ? -1 : 1
  // Compared as numbers, so aisle 9 comes before 10. If one has no leading digits, the difference
  // is NaN, and `|| 0` makes it a tie.
  return parseInt(one.aisle, 10) - parseInt(other.aisle, 10) || 0
}
