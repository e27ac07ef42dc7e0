/*
 * Loads the aisles of one department together with the clearances of the store, and shows both as
 * one work list. The list is asked for on each entry, so work finished on a later screen is gone
 * on return. Once nothing is left, the screen reports the department as completed and closes
 * itself.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { AisleEntry } from '../services/adapters/price-changes-locations-adapter.service'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import { PriceChangesLocationsBusinessService } from '../services/business-services/price-changes-locations.business-service'
import { useWorkList } from '../services/use-work-list'

/** Lists the aisles of a department that have pending price changes. */
export function PriceChangesAislesController(screen: Screen<'price-changes-aisles'>) {
  const { deptNum = '', deptName = '' } = screen.params
  // With number 5 and name FROZEN the title is "5 FROZEN". Without a name, the word for department
  // stands before the number.
  const title = deptName ? `${deptNum} ${deptName}` : `${text('department')} ${deptNum}`

  const work = useWorkList(screen, 'failedToLoadPriceChangesAisles', {
    async ask() {
      const [aisles, clearance] = await Promise.all([
        PriceChangesLocationsBusinessService.getPriceChangesAisles(deptNum),
        PriceChangesLocationsBusinessService.getClearanceDepartments(),
      ])
      // Clearances come for all departments, so the one shown here is picked by its number. It
      // stays undefined if the department has none.
      return { ...aisles, clearance: clearance?.departments.find(({ deptNbr }) => deptNbr === deptNum) }
    },
    whenAnswered({ aisles, unlocated, clearance }) {
      // All three kinds of work must be gone before the screen closes. A department with nothing
      // but items without a location stays open.
      if (aisles.length || unlocated.pending || clearance) return
      $kvToastr.success(`${title} ${text('cmpltd')}`, 4000)
      void screens.back()
    },
  })

  screen.header(() => ({ title, actions: [menuAction()] }))
  screen.onEntered(() => void work.ask())

  return {
    work,
    open: ({ aisle, zone }: AisleEntry) =>
      void $stateLoader.go('price-changes-pre-work-tab', { deptNum, aisle, aisleZone: zone }),
    // Leaving out aisle and zone asks for the items of the department that have no location.
    openUnlocated: () => void $stateLoader.go('price-changes-pre-work-tab', { deptNum }),
    openClearance: () =>
      void $stateLoader.go('price-changes-clearance-tool-activities', { deptNum, deptName }),
  }
}
