/*
 * Builds the menu for price changes: reprinting labels, setting up the printer and switching
 * automatic printing. Reprinting first adds late confirmed activations to the last batch, then
 * opens its screen if the batch has items. The switch changes a cached setting that also decides
 * which of its two options the menu offers.
 */
import { $oruLoading } from '@/core/overlays/loading'
import type { HeaderAction } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvContextMenu, type MenuOption } from '@/kit/dialogs/show-context-menu'
import { tell, tellNone } from '../telling'
import { addToBatch, lastBatch } from './last-batch'
import { PriceChangesActivitiesBusinessService } from './price-changes-activities.business-service'
import { printsByItself, setPrintsByItself } from './price-changes-label.business-service'
import { chosenRetailGroup } from './retail-groups'

/** The menu that all screens for price changes share. */
export const menuAction = (): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  // The options are built at each tap, so the switch matches the current setting.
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

async function reprint() {
  const { findActivated } = PriceChangesActivitiesBusinessService
  // This must come before the check for an empty batch, because the found items may be the only
  // ones. If none are found, the last batch stays as it is.
  addToBatch(await $oruLoading.during(findActivated(), { isChange: true }))
  if (lastBatch().length) void $stateLoader.go('price-changes-reprint')
  else tellNone('noItemsToReprint')
}

function switchTo(isOn: boolean) {
  setPrintsByItself(isOn)
  tell(isOn ? 'autoPrintEnabled' : 'autoPrintDisabled', 5000)
}
