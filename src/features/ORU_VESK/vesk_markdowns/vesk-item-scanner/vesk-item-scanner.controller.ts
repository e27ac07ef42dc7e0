/*
 * Turns a scanned or typed number into an item and opens the next screen with it. Both ways of
 * entry end in lookUp, which is told through isTyped where the number came from. The screen's
 * state picks an entry of scannerModes, and that entry supplies the title, the menu and the screen
 * that follows.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import {
  askForHierarchy,
  findMarkdownItem,
  tellNotFound,
  tellWhyNotFound,
} from '../services/find-markdown-item'
import { VeskDataService } from '../services/vesk-data.service'
import { VeskScannerHelper } from '../services/vesk-scanner-helper.service'
import { more } from '../widgets/more'
import { scannerModes, type ScannerName } from './scanner-modes'

/** The first screen of a markdown, a correction or a waste entry: the associate scans or types one item. */
export function VeskItemScanner(screen: Screen<ScannerName>) {
  const mode = scannerModes[screen.state]

  screen.header(() => ({
    title: text(mode.title),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }, more(...mode.menu)],
  }))
  screen.on('scanned', (value = '') => lookUp(value))
  screen.onEntered(askForHierarchy)
  // Not awaited, so scanning doesn't wait for the options. The markdown form reads them
  // synchronously when it is built.
  void VeskDataService.setCountryOfOriginOptions()

  async function showSearch() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUPCorItem'),
      inputType: 'number',
      keyPress: $keypressValidation.checkBinAndPallet,
      type: 'validatePallet',
    })
    void lookUp(typed, true)
  }

  async function lookUp(value: string, isTyped = false) {
    if (!VeskScannerHelper.isNumeric(value)) return tellNotFound()
    // Taken before the lookup starts, so that an answer that arrives after the associate has left
    // neither navigates nor shows a message.
    const isLeft = screens.whetherLeft()
    try {
      const item = await findMarkdownItem(value.trim(), isTyped)
      if (!isLeft()) void $stateLoader.go(mode.next, { item })
    } catch (failure) {
      if (!isLeft()) tellWhyNotFound(failure)
    }
  }

  return { mode }
}
