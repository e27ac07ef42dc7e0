/*
 * Builds a menu entry from the current setting, so that it offers the opposite of what is in
 * force. Switching off works at once, while switching on needs a linked printer and a label type
 * for items, and otherwise offers the printer setup.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { getCurrentSettings } from '../printing-labels/printer-settings'
import { showSetup } from './show-setup'

/** The menu entry that switches the automatic printing of scanned items on or off. */
export const autoPrintOption = (): MenuOption =>
  getCurrentSettings().autoPrint
    ? { desc: text('disAutoPrint'), onTap: () => switchTo(false) }
    : { desc: text('enAutoPrint'), onTap: enable }

function enable() {
  const { printer, labels } = getCurrentSettings()
  if (printer && labels.items) return switchTo(true)
  $kvAdvPopup.show({
    title: text('autoPrint'),
    msg: text('autoPrintSetup'),
    leftText: text('noText'),
    rightText: text('yesText'),
    // `showSetup` sets `autoPrint` itself before it opens the screen, so `switchTo` isn't called
    // on this path.
    rightTap: () => showSetup({ context: 'setup', autoPrint: true }),
  })
}

function switchTo(isOn: boolean) {
  getCurrentSettings().autoPrint = isOn
  $kvToastr.success(text(isOn ? 'autoPrintEnabled' : 'autoPrintDisabled'), 5000)
}
