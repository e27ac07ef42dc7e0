/*
 * Shows the departments with pending work once the back end has confirmed that price changes are
 * permitted. Entering asks for that permission first, and a refusal or failure leads back to the
 * screen before. From the list, the associate goes on to a department or to all clearances, while
 * a scanned aisle label opens the work of that aisle. All three ways pass through one helper that
 * ends the "No Label" choice.
 */
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import type { DepartmentEntry } from '../services/adapters/price-changes-locations-adapter.service'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import { endNoLabel } from '../services/business-services/price-changes-label.business-service'
import { PriceChangesLocationsBusinessService } from '../services/business-services/price-changes-locations.business-service'
import { tellFailure } from '../services/telling'
import { useWorkList } from '../services/use-work-list'

/**
 * Messages about a scanned label share this time, in milliseconds.
 */
const SCAN_MS = 3500

/** Lists the departments that have pending price changes. */
export function PriceChangesDepartmentsController(screen: Screen<'price-changes-departments'>) {
  /** Price changes are not permitted during the annual inventory. */
  const permission = useAnswer(screen, {
    ask: PriceChangesLocationsBusinessService.getPriceChangesPermittedStatus,
    whenAnswered(isPermitted) {
      // The work list is declared further down. This is fine because the permission is first asked
      // on entry, when the setup has run to its end.
      if (isPermitted) return void work.ask()
      tellFailure('priceChangesCannotBeWorkedDuringAnnualInventory', 3000)
      void screens.back()
    },
    whenFailed(failure) {
      // A cancelled request is no news for the associate, but the screen closes all the same,
      // since the permission remains unknown.
      if (!wasCancelled(failure)) tellFailure('failedToCheckIfPriceChangesArePermitted', 3000)
      void screens.back()
    },
  })

  const work = useWorkList(screen, 'failedToLoadPriceChangesDepartments', {
    async ask() {
      const [departments, clearance] = await Promise.all([
        PriceChangesLocationsBusinessService.getPriceChangesDepartments(),
        PriceChangesLocationsBusinessService.getClearanceDepartments(),
      ])
      // A total of 0 counts as no clearance work, so the list gets undefined in place of an empty
      // entry.
      return { ...departments, clearance: clearance?.total ? clearance : undefined }
    },
  })

  screen.header(() => ({ title: text('priceChanges'), actions: [menuAction()] }))
  // A permission once given is kept while the screen lives. Coming back then reloads the list
  // alone, and a refusal is not remembered as permission because its answer is false.
  screen.onEntered(() => void (permission.answer ? work.ask() : permission.ask()))
  screen.on('scanned', (scanned = '') => void openAisle(scanned))

  return {
    work,
    open: ({ deptNbr, deptName }: DepartmentEntry) =>
      void begin('price-changes-aisles', { deptNum: deptNbr, deptName }),
    openClearance: () => void begin('price-changes-clearance-tool-activities'),
  }
}

/** Opens other work than before, so "No Label" no longer applies. */
const begin: typeof $stateLoader.go = (...place) => {
  // Must come before the navigation, so that the next screen does not start with the choice made
  // for earlier work.
  endNoLabel()
  return $stateLoader.go(...place)
}

/** Opens the work of an aisle for all departments. */
async function openAisle(sectionID: string) {
  const place = await answerTo(
    AisleLocationServicesPublic.ALValidateZoneAisleSectionByID({ user: user.getUser(), sectionID }),
    (failure) => {
      if (wasCancelled(failure)) return
      // Failure 100 is told as a wrong label, which the associate can mend by scanning another
      // one. Other failures are told as a failed lookup.
      if (failedWith(failure, 100)) tellFailure('invalidValueScannedPleaseScanValidAisleLocation', SCAN_MS)
      else tellFailure('failedToLookUpScannedAisleLocation', SCAN_MS)
    },
  )
  if (!place) return
  const { storeAisleTable, storeZoneTable } = place
  // The lookup can succeed and still lack the aisle or the zone. Both are needed as parameters of
  // the next screen.
  if (!storeAisleTable || !storeZoneTable) return tellFailure('failedToIdentifyAisleLocation', SCAN_MS)
  void begin('price-changes-pre-work-tab', {
    aisle: storeAisleTable.storeAisleName,
    aisleZone: storeZoneTable.storeZoneName,
  })
}
