/*
 * Runs the main screen of the sales floor tool, with its list of tasks and a header for searching.
 * Scans and typed searches are both given runSearch, which opens the item screen and leaves the
 * lookup to it. The features of the store, the kind of device and the region decide which entries
 * appear.
 */
import { ref } from 'vue'
import { appConfig, hasFeature } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { scanner } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { searchItem } from '@/kit/search-bar/search-item'
import { menus, type MenuEntryOption } from '@/shared/menus'
import { findScannedItem } from './item-on-screen/find-item'

export function SalesFloorToolMainController(screen: Screen) {
  const sfOptions = ref<MenuEntryOption[]>([])

  screen.header(() => ({ title: text('salesFloorToolText'), back: false, actions: headerActions() }))
  screen.on('scanned', (scanned) => findScannedItem(scanned, 'Sales Floor Tool', runSearch))

  // The list starts empty and is built anew before each entry, so it follows the configuration of
  // that moment.
  screen.onBeforeEnter(() => {
    scanner.enable()
    sfOptions.value = tasks()
  })

  return { sfOptions }
}

/** The entries of the side menu, without this screen and without those that don't work on personal devices. */
function tasks() {
  const storeDeviceOnly: MenuEntryOption['state'][] = [
    'downstockMain',
    'fresh-production-department-selection',
  ]
  // Without a configuration, the menu is asked for with no features. On a store device the last
  // filter keeps everything; on a personal device it drops the two states listed above.
  return menus
    .getSalesFloorToolOptions(appConfig()?.features ?? [])
    .filter(({ state }) => state !== 'main-sales-floor-tool')
    .filter(({ state }) => !appScope.isBYOD || !storeDeviceOnly.includes(state))
}

function headerActions() {
  const search = {
    label: text('searchText'),
    icon: 'search',
    // The second argument marks the code as typed, and the item screen receives that mark with the
    // code.
    onTap: () => searchItem((typed) => runSearch(typed, true)),
  }
  const menuOptions = overflow()
  // An empty menu would be of no use, so the button for it is left out when neither entry applies.
  if (!menuOptions.length) return [search]
  const showContextMenu = () => $kvContextMenu.showContextMenu({ menuOptions })
  return [search, { label: text('moreText'), icon: 'more', onTap: showContextMenu }]
}

function overflow() {
  const longTermOuts = {
    desc: text(appScope.international ? 'myDCOutsIntl' : 'myDCOuts'),
    onTap: () => $stateLoader.go('longTermOutsDepts'),
  }
  const batchQueue = {
    desc: text('batchQueueText'),
    onTap: () => $stateLoader.go('batch-queue', { state: 'main-sales-floor-tool' }),
  }
  return [
    ...(hasFeature('@UA-LTO') ? [longTermOuts] : []),
    ...(appScope.isKorvoOrTallis === 'Tallis' ? [batchQueue] : []),
  ]
}

/** The item screen looks the item up, and shows that it is loading. */
const runSearch = (upc: string, isTyped?: boolean) => void $stateLoader.go('item-lookup', { upc, isTyped })
