/*
 * Supplies a menu entry that turns automatic printing on or off, whichever the current settings
 * call for. Switching off is immediate, while switching on first requires a chosen printer and
 * label type.
 */
import { text } from '@/ORU_Mobile/core/text'
import { $kvAdvPopup } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { getCurrentSettings } from '../printing-labels/printer-settings'
import { $printerSetup } from '../printer-setup.service'

/** The entry with which a screen's menu switches the printing of scanned items on and off. */
export const autoPrintOption = (): MenuOption =>
  getCurrentSettings().autoPrint
    ? { desc: text('disAutoPrint'), onTap: () => switchTo(false) }
    : { desc: text('enAutoPrint'), onTap: enable }

function enable() {
  const { printer, labelType } = getCurrentSettings()
  // With either one missing, the flag stays as it is and the associate is offered the printer
  // setup, which is told through autoPrint what was wanted.
  if (printer && labelType) return switchTo(true)
  $kvAdvPopup.show({
    title: text('autoPrint'),
    msg: text('autoPrintSetup'),
    leftText: text('noText'),
    rightText: text('yesText'),
    rightTap: () => $printerSetup.show({ context: 'setup', autoPrint: true }),
  })
}

function switchTo(isOn: boolean) {
  // Written on the object that getCurrentSettings returns, the same call from which the menu entry
  // reads the flag.
  getCurrentSettings().autoPrint = isOn
  $kvToastr.success(text(isOn ? 'autoPrintEnabled' : 'autoPrintDisabled'), 5000)
}
