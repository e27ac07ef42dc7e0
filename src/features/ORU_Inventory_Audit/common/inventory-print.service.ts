import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { HeaderAction } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { seenAt, succeeds } from '@/kit/changes'
import type { PopupHandle } from '@/kit/dialogs/popup'
import { $kvContextMenu, type MenuOption } from '@/kit/dialogs/show-context-menu'
import { askForPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/ask-for-printer'
import {
  linkedPrinter,
  offerPrinter,
  unlinkPrinter,
} from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { CountLabel, StaticLabel } from '../services/print.operations'
import { refusalOf } from './audit-refusal'
import { loggedInAudit } from './logged-in-audit'

/** Whether the associate has confirmed the printer. */
const IS_LINKED = 'invAuditPrinterLinked'
const LAST_LABEL = 'invAuditLastLabel'

let popup: PopupHandle | undefined

/**
 * Prints the labels of the annual inventory. The first label of the day asks the associate to confirm the printer.
 */
export const $invAuditPrint = {
  /** Opens the print menu. A screen can replace its entry that prints the last label again. */
  showContext(reprint: MenuOption = { desc: text('reprintLastTxt'), onTap: reprintLabel }) {
    const generic = (key: TextKey, type: StaticLabel['printLabelType']): MenuOption => ({
      desc: text(key),
      onTap: () => void printStaticLabel(key, type),
    })
    $kvContextMenu.showContextMenu({
      menuOptions: [
        generic('printDNILabelTxt', 'DNI'),
        generic('printMultiSKULabelTxt', 'MULTI_SKU'),
        generic('printTagTxt', 'T_TAG'),
        reprint,
        { desc: text('linkPrinterText'), onTap: () => void $invAuditPrint.showPrinterPopup() },
      ],
    })
  },

  /**
   * Makes sure that there is a printer, and asks for one if necessary. If the associate declines, a message follows,
   * unless they have left the screen.
   */
  async whenLinked(otherwise: TextKey = 'linkToPrint'): Promise<boolean> {
    if (appCache().get(IS_LINKED)) return true
    const isLeft = screens.whetherLeft()
    await $invAuditPrint.showPrinterPopup()
    if (isLeft()) return false
    if (!appCache().get(IS_LINKED)) $kvToastr.info(text(otherwise), 5000)
    return !!appCache().get(IS_LINKED)
  },

  /** Asks the associate to scan a printer. If they decline, the previous printer stays. */
  async showPrinterPopup() {
    popup = askForPrinter(offerPrinter)
    await popup
    appCache().add(IS_LINKED, !!linkedPrinter())
  },

  /** Closes the dialog that asks for a printer, as its own button does. */
  cleanupPrinter: () => popup?.close(),

  /** Prints the label of a precount, and remembers it for a reprint. */
  async printPrecountLabel(label: CountLabel, isReprint = false) {
    appCache().add(LAST_LABEL, label)
    const name = text('labelAt', { '^^^': label.location ?? text('precountTxt') })
    if (await isPrinted(name, label, (failure) => explain(failure, 'printPrecountFail')))
      $kvToastr.success(text(isReprint ? 'reprintSentTxt' : 'labelPrintSuccess'), 5000)
  },

  /**
   * Prints a label after asking for a printer, if there is none. An associate who declines can print the label later,
   * as the last one.
   */
  async printOnceLinked(label: CountLabel) {
    appCache().add(LAST_LABEL, label)
    if (await $invAuditPrint.whenLinked()) void $invAuditPrint.printPrecountLabel(label)
  },
}

/** The header button that opens the print menu. */
export const printAction = (reprint?: MenuOption): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () => $invAuditPrint.showContext(reprint),
})

async function printStaticLabel(key: TextKey, printLabelType: StaticLabel['printLabelType']) {
  if (!(await $invAuditPrint.whenLinked())) return
  const refused = (failure: unknown) => {
    $audio.error()
    explain(failure, 'labelPrintFail')
  }
  if (await isPrinted(text(key), { printLabelType }, refused))
    $kvToastr.success(text('labelPrintSuccess'), 5000)
}

async function reprintLabel() {
  if (!(await $invAuditPrint.whenLinked())) return
  const label = appCache().get<CountLabel>(LAST_LABEL)
  if (label) await $invAuditPrint.printPrecountLabel(label, true)
  else $kvToastr.info(text('noReprintTxt'), 5000)
}

/** Printing runs in the background, so the associate can go on. */
function isPrinted(name: string, label: CountLabel | StaticLabel, whenRefused: (failure: unknown) => void) {
  const print = () => loggedInAudit(AnnualAuditServices.PrintLabel, { ...label, printer: linkedPrinter()! })
  return succeeds(seenAt(name, text('printerText')), print, whenRefused, { isAside: true })
}

function explain(failure: unknown, errorKey: TextKey) {
  const isOffline = refusalOf(failure).description?.includes('NOT_CONNECTED')
  if (isOffline) {
    // The next label then asks for a printer again.
    unlinkPrinter()
    appCache().remove(IS_LINKED)
  }
  $kvToastr.error(text(isOffline ? 'printerNotInNetwork' : errorKey), 5000)
}
