/*
 * Drives the three scanner screens, with the differences taken from scannerModes by the name of
 * the state. Scanned and typed values meet in lookUp, which finds the item and hands it to the
 * next state of the mode. On the side, the store hierarchy is requested on entry and the options
 * for country of origin are set when the controller starts.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { oncePerStore } from '@/ORU_SOAPClient/once-per-store'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { VeskServices } from '../../services/vesk.services'
import { VeskDataService } from '../services/vesk-data.service'
import { VeskScannerHelper } from '../services/vesk-scanner-helper.service'
import { findMarkdownItem, STORE_HIERARCHY } from './find-markdown-item'
import { scannerModes, type ScannerName } from './scanner-modes'

/** Where a markdown, a correction or a waste entry begins: with one item, scanned or typed. */
export function VeskItemScanner(screen: Screen<ScannerName>) {
  const mode = scannerModes[screen.state]

  screen.header(() => ({
    title: text(mode.title),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: showSearch },
      ...(mode.menuOptions().length
        ? [{ label: text('moreText'), icon: 'more', onTap: showContextMenu }]
        : []),
    ],
  }))
  // Only the value is passed on, so isTyped keeps its default of false for scans.
  screen.on('scanned', (value = '') => lookUp(value))
  screen.onEntered(askForHierarchy)
  void VeskDataService.setCountryOfOriginOptions()

  const showContextMenu = () => $kvContextMenu.showContextMenu({ menuOptions: mode.menuOptions() })

  async function showSearch() {
    $kvToastr.remove()
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUPCorItem'),
      inputType: 'number',
      keyPress: $keypressValidation.checkBinAndPallet,
      type: 'validatePallet',
    })
    void lookUp(typed, true)
  }

  async function lookUp(value: string, isTyped = false) {
    // Values that are not numeric are turned down here without a search.
    if (!VeskScannerHelper.isNumeric(value)) return tellNotFound()
    // Taken before the search, because the associate may leave while it runs. A late answer must
    // then neither open the next screen nor show an error on another one.
    const isLeft = screens.whetherLeft()
    try {
      const item = await findMarkdownItem(value.trim(), isTyped)
      $kvToastr.remove()
      if (!isLeft()) void $stateLoader.go(mode.next, { item })
    } catch {
      if (!isLeft()) tellNotFound()
    }
  }

  return { mode }
}

/** Without it, items are asked about by store alone. */
async function askForHierarchy() {
  // Read once, so that the store the answer is kept for and the store asked about belong to the
  // same user.
  const one = user.getUser()
  const ask = () => VeskServices.getStoreHierarchyData({ user: one })
  // A failure is dropped on purpose, since scanning works without the hierarchy.
  await $oruLoading.during(oncePerStore(STORE_HIERARCHY, one, ask)).catch(() => {})
}

function tellNotFound() {
  // Clears an earlier message first, so that repeated misses do not pile up.
  $kvToastr.remove()
  $kvToastr.error(text('itemNotFound'), 3000)
}
