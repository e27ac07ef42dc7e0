import { computed, ref } from 'vue'
import { OruCloudEventsServicePublic } from '@/back-end/operations/oru-cloud-events'
import { OutScannerServicesPublic } from '@/back-end/operations/out-scanner'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, loggedTogether, note } from '@/kit/ask-back-end'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { unlessCancelled } from '@/kit/telling'
import { SECTION } from './usage'

/** The associate walks the aisles and scans what is missing from its shelf. */
export function OutScannerMainController(screen: Screen<'outScannerMain'>) {
  const failed = ref(false)
  const scannedItemsList = ref<string[]>([])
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
  screen.on('scanned', (scanned = '') => void record(scanned, 'scan'))

  async function search() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUpc'),
      inputType: 'number',
      keyPress: $keypressValidation.wholeNumberOnly,
    })
    void record(typed, 'search')
  }

  async function record(upc: string, actionType: 'scan' | 'search') {
    OruCloudEventsServicePublic.sendItemEvents({
      user: user.getUser(),
      upc,
      entityType: 'ShelfAvailability',
      actionType,
      eventId: '2',
      eventName: 'scanOuts',
    })
    if (scannedItemsList.value.some(isSame(upc))) {
      failed.value = false
      return
    }
    const call = loggedTogether(SECTION, { upc, actionType })
    const recorded = await answerTo(
      call(OutScannerServicesPublic.ItemNotOnShelf, { upc }),
      unlessCancelled(() => {
        failed.value = true
        if (!screen.inFront) $kvToastr.success(`${text('itemNotFound')} – ${upc}`, 5000)
      }),
    )
    if (!recorded) return
    scannedItemsList.value.push(upc)
    failed.value = false
  }

  return {
    start: computed(() => !failed.value && !scannedItemsList.value.length),
    failed,
    scannedItemsNbr: computed(() => scannedItemsList.value.length),
    printReport: () => void $stateLoader.go('outScannerReport'),
    finish: () => void $stateLoader.go('landingPage'),
  }
}

/** A typed number comes without its leading zeros. */
const isSame = (upc: string) => (other: string) => withoutZeros(other) === withoutZeros(upc)

const withoutZeros = (upc: string) => upc.replace(/^0+/, '')
