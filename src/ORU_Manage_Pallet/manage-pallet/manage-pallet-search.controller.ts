/*
 * Turns a scanned or typed pallet number into the opening of that pallet, and offers the creation
 * of a new one as a task. Both ways of entry end in `open`.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import type { MenuEntryOption } from '@/ORU_Mobile/layout/menus'
import { typePallet } from '@/ORU_Widgets_Components/components/bins/bin-work'

/** The feature's home: a scan leads to what a pallet holds. */
export function ManagePalletSearchController(screen: Screen<'managePalletSearch'>) {
  screen.header(() => ({
    title: text('managePalletTitle'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => typePallet().then(open) }],
  }))
  // Handed over uncalled: it runs whenever the screen is entered, not just once when it is built.
  screen.onEntered(screens.dropKept)
  screen.on('scanned', open)

  const tasks: MenuEntryOption[] = [{ name: text('createPalletTxt'), state: 'createPallet' }]
  return { tasks }
}

/**
 * A search that ends without a number arrives as undefined or an empty string, and nothing happens
 * then.
 */
function open(palletId = '') {
  if (palletId) void $commonAisleServices.openPallet(palletId)
}
