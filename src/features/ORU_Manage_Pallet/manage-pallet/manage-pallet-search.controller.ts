/*
 * Gives the start screen its header and one task entry, and sends scanned and typed pallet IDs
 * through the same function, which opens the pallet.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { typePallet } from '@/shared/bins/bin-work'
import type { MenuEntryOption } from '@/shared/menus'

/** The start screen for pallets. Scanning a label opens its pallet. */
export function ManagePalletSearchController(screen: Screen<'managePalletSearch'>) {
  screen.header(() => ({
    title: text('managePalletTitle'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => typePallet().then(open) }],
  }))
  screen.onEntered(screens.dropKept)
  screen.on('scanned', open)

  const tasks: MenuEntryOption[] = [{ name: text('createPalletTxt'), state: 'createPallet' }]
  return { tasks }
}

/**
 * A missing ID becomes an empty string, which is ignored, so callers needn't check first.
 */
function open(palletId = '') {
  if (palletId) void $commonAisleServices.openPallet(palletId)
}
