/*
 * Wires a screen's header, scanner and entry event to navigation. A scan and a typed code both end
 * in openItem, which hands the code to the next state as parameters, so no item is held here.
 */
import { appScope } from '@/core/app-scope'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { searchItem } from '@/kit/search-bar/search-item'
import { tellOnce } from '@/kit/telling'

/** The frame around the list of departments to count. Scanning or typing an item here opens its information. */
export function SalesFloorToolController(screen: Screen) {
  screen.header(() => ({ title: text('counts'), actions: headerActions() }))
  // Only the code is passed on, so isTyped stays undefined for a scan. The search prompt sets it
  // to true.
  screen.on('scanned', (scanned) => void openItem(scanned))
  screen.onEntered(showDirections)

  return {}
}

const openItem = (upc?: string, isTyped?: boolean) => $stateLoader.go('item-lookup', { upc, isTyped })

const showDirections = () =>
  tellOnce(
    'ActivityDeptListInstructionShown',
    text('salesFlrToolDeptCountDirections') + text('scanItemViewDet'),
    7000,
  )

function headerActions(): HeaderAction[] {
  const openTyped = () => searchItem((typed) => openItem(typed, true), 'enterUpc')
  const search = { label: text('searchText'), icon: 'search', onTap: openTyped }
  const menuOptions = options()
  // Outside Tallis, a user whose country isn't UK has no options and gets the search button alone.
  if (!menuOptions.length) return [search]
  const showContextMenu = () => $kvContextMenu.showContextMenu({ menuOptions })
  return [search, { label: text('moreText'), icon: 'more', onTap: showContextMenu }]
}

function options() {
  const refresh = {
    desc: text('Refresh'),
    // The list may already be on show, so the reload is requested explicitly.
    onTap: () => $stateLoader.go('sales-floor-tool.activities-dept-list', {}, { reload: true }),
  }
  const countsOnDemand = {
    desc: text('CountsOnDemand'),
    onTap: () => $stateLoader.go('counts-on-demand-dept-list'),
  }
  // Tallis is checked first, so its users get both options whatever their country.
  if (appScope.isKorvoOrTallis === 'Tallis') return [refresh, countsOnDemand]
  return user.getUser().country === 'UK' ? [countsOnDemand] : []
}
