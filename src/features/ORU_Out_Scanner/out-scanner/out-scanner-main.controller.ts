/*
 * Takes barcodes from the scanner or the search bar and has each one recorded as missing from its
 * shelf. Both inputs end in take(), which sends a usage event and then hands the barcode to
 * record() from useOuts, together with the request to make. The reactive list outs is shared
 * between useOuts and the page, which also gets unknown and the ways to the report and the landing
 * page.
 */
import { computed, reactive } from 'vue'
import { OruCloudEventsServicePublic } from '@/back-end/operations/oru-cloud-events'
import { OutScannerServicesPublic } from '@/back-end/operations/out-scanner'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { loggedTogether, note } from '@/kit/ask-back-end'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { typedAsScanned } from '@/shared/items/typed-number'
import { useOuts, type Out } from '@/shared/outs'
import { SECTION } from './usage'

/** Records the items that are missing on their shelves, as the associate walks the aisles and scans. */
export function OutScannerMainController(screen: Screen<'outScannerMain'>) {
  const outs = reactive<Out[]>([])
  const { unknown, record } = useOuts(outs)
  // The back button and the menu come and go together: both show only if the screen directly
  // behind is main-sales-floor-tool. With no screen behind, the state is undefined and both are
  // hidden.
  const hideBackButton = computed(() => screens.behind?.state !== 'main-sales-floor-tool')

  screen.header(() => ({
    title: text('outScannerTitle'),
    hidesBack: hideBackButton.value,
    menu: !hideBackButton.value,
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => void search() }],
  }))
  screen.onEntered(() => {
    screens.dropKept()
    note(SECTION, {})
  })
  screen.on('scanned', (scanned = '') => void take(scanned, 'scan'))

  async function search() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUpc'),
      inputType: 'number',
      keyPress: $keypressValidation.wholeNumberOnly,
    })
    void take(await typedAsScanned(typed), 'search')
  }

  async function take(upc: string, actionType: 'scan' | 'search') {
    // Sent for every scan and search and not awaited, so repeated barcodes give an event too.
    OruCloudEventsServicePublic.sendItemEvents({
      user: user.getUser(),
      upc,
      entityType: 'ShelfAvailability',
      actionType,
      eventId: '2',
      eventName: 'scanOuts',
    })
    // The request is passed as a function, so record() can leave it out for an item that is listed
    // already.
    await record(upc, () =>
      loggedTogether(SECTION, { upc, actionType })(OutScannerServicesPublic.ItemNotOnShelf, { upc }),
    )
  }

  return {
    outs,
    unknown,
    printReport: () => void $stateLoader.go('outScannerReport'),
    finish: () => void $stateLoader.go('landingPage'),
  }
}
