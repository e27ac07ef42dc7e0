/*
 * Joins the printer gate, the pending work and the search bar into the screen for clearances.
 * Entering sets the retail group and asks the gate whether a printer is ready. After that, scanned
 * codes, typed numbers and the menu of a row all end in the same scan function, which works one
 * item at a time. Items without pending work are passed on to the clearance offer.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { searchItem } from '@/kit/search-bar/search-item'
import { typedAsScanned } from '@/shared/items/typed-number'
import { goToCrossReferenceDetails } from '../price-changes-activities/working/count-item'
import { usePendingWork } from '../price-changes-activities/working/use-pending-work'
import { itemsIn, type PendingExceptionItem } from '../services/adapters/pending-exceptions'
import { PriceChangesConfigurationService } from '../services/business-services/price-changes-configuration.business-service'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import { isPrinterSetUp } from '../services/business-services/price-changes-label.business-service'
import { chooseRetailGroup } from '../services/business-services/retail-groups'
import { printerGate } from '../services/printer-gate'
import { roughly } from '../services/rough-count'
import { offerClearance } from './offer-clearance'

/** Lists the pending clearances of a department or of the whole store. The associate works them item by item. */
export function PriceChangesClearanceToolActivitiesController(
  screen: Screen<'price-changes-clearance-tool-activities'>,
) {
  const retailGroupDescription = text('clearance')
  const workTypes = PriceChangesConfigurationService.locationWorkTypes.clearances()
  // The gate is built for the clearance retail group, so a printer set up for another group does
  // not by itself open this screen.
  const hasPrinter = printerGate({
    retailGroupDescription,
    isOpen: () => isPrinterSetUp(retailGroupDescription),
    whenClosed: 'printerMustBeSetToUseClearanceTool',
  })

  const { pending, scan } = usePendingWork(screen, {
    query: {
      deptNum: screen.params.deptNum,
      screenActionCodeList: PriceChangesConfigurationService.clearanceCodes(),
      skuActivityCode: workTypes,
    },
    workTypes,
    whenCompleted: offerClearance,
    // Runs on entry. The retail group is chosen before the gate is asked, and the result of the
    // gate decides whether the screen may open.
    mayEnter() {
      chooseRetailGroup(retailGroupDescription)
      return hasPrinter()
    },
  })

  screen.header(() => ({
    title: text('priceChanges'),
    actions: [
      {
        label: text('searchText'),
        icon: 'search',
        // A typed number is first turned into the form a scan would have, so that both take the
        // same path.
        onTap: () => void searchItem((typed) => void typedAsScanned(typed).then(scan)),
      },
      menuAction(),
    ],
  }))

  return {
    pending,
    count: computed(() => {
      // Before the first answer both counts fall back to 0. With 2 items in pre-work and 1 to
      // print, the total handed on is 3.
      const { preWork = 0, print = 0 } = pending.answer?.counts ?? {}
      return roughly(preWork + print)
    }),
    items: computed(() => (pending.answer ? itemsIn(pending.answer) : [])),
    // The menu entry reuses the scan, so an item whose code asks for a count is still counted and
    // not activated unseen.
    menuOf: ({ upc }: PendingExceptionItem) => [{ desc: text('activate'), onTap: () => void scan(upc) }],
    showCrossReference: goToCrossReferenceDetails,
  }
}
