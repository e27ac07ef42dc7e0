/*
 * Builds the "more" action of a screen header and the menu it opens, with entries for reprinting,
 * printer setup and automatic printing. The automatic printing entry offers the opposite of the
 * current setting, and choosing it stores the new value and confirms it.
 */
import type { HeaderAction } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import {
  $kvContextMenu,
  type MenuOption,
} from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { tell } from '../telling'
import { lastBatch } from './last-batch'
import { chosenRetailGroup } from './retail-groups'
import { printsByItself, setPrintsByItself } from './price-changes-label.business-service'

/** What can be done on every screen where price changes are worked. */
export const menuAction = (): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  // The options are built at the tap, not with the header, so the menu reflects the setting and
  // retail group of that moment.
  onTap: () => $kvContextMenu.showContextMenu({ menuOptions: menuOptions() }),
})

const menuOptions = (): MenuOption[] => [
  { desc: text('reprintLabels'), onTap: reprint },
  {
    desc: text('printerSetupText'),
    onTap: () =>
      void $stateLoader.go('price-changes-printer-setup', { retailGroupDescription: chosenRetailGroup() }),
  },
  printsByItself()
    ? { desc: text('disAutoPrint'), onTap: () => switchTo(false) }
    : { desc: text('enAutoPrint'), onTap: () => switchTo(true) },
]

function reprint() {
  // No batch yet and a batch without items are treated alike: a message instead of an empty
  // reprint screen.
  if (lastBatch()?.items.length) void $stateLoader.go('price-changes-reprint')
  else tell('noItemsToReprint')
}

function switchTo(isOn: boolean) {
  setPrintsByItself(isOn)
  tell(isOn ? 'autoPrintEnabled' : 'autoPrintDisabled', 5000)
}
