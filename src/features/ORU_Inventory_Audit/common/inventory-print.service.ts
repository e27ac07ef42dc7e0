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
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { CountLabel, StaticLabel } from '../services/print.operations'
import { refusalOf } from './audit-refusal'
import { loggedInAudit } from './logged-in-audit'

/** The printer in use, which other features print on, too. */
const PRINTER = 'printer'
/** Whether the associate has confirmed it. */
const IS_LINKED = 'invAuditPrinterLinked'
const LAST_LABEL = 'invAuditLastLabel'

const printer = () => appCache().get<string>(PRINTER)
let popup: PopupHandle | undefined

/** Labels of the annual inventory. The first one of the day asks for its printer. */
export const $invAuditPrint = {
  /** The print menu of an audit screen, which may reprint something else than the last label. */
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

  /** Whether there is a printer to print on. Without one, and unless the screen was left, a text says so. */
  async whenLinked(otherwise: TextKey = 'linkToPrint'): Promise<boolean> {
    if (appCache().get(IS_LINKED)) return true
    const isLeft = screens.whetherLeft()
    await $invAuditPrint.showPrinterPopup()
    if (isLeft()) return false
    if (!appCache().get(IS_LINKED)) $kvToastr.info(text(otherwise), 5000)
    return !!appCache().get(IS_LINKED)
  },

  /** The next scan is the printer. Whoever declines keeps the one that is known. */
  async showPrinterPopup() {
    popup = askForPrinter((scanned) => appCache().add(PRINTER, scanned))
    await popup
    appCache().add(IS_LINKED, !!printer())
  },

  /** Closes the question for a printer, as its own button does. */
  cleanupPrinter: () => popup?.close(),

  /** The label of a precount, which can be printed again. */
  async printPrecountLabel(label: CountLabel, isReprint = false) {
    appCache().add(LAST_LABEL, label)
    const name = text('labelAt', { '^^^': label.location ?? text('precountTxt') })
    if (await isPrinted(name, label, (failure) => explain(failure, 'printPrecountFail')))
      $kvToastr.success(text(isReprint ? 'reprintSentTxt' : 'labelPrintSuccess'), 5000)
  },

  /** The same where there may be no printer yet. Whoever declines can print it later, as the last label. */
  async printOnceLinked(label: CountLabel) {
    appCache().add(LAST_LABEL, label)
    if (await $invAuditPrint.whenLinked()) void $invAuditPrint.printPrecountLabel(label)
  },
}

/** Opens the print menu from a screen's header. */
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

/** The associate goes on meanwhile. */
function isPrinted(name: string, label: CountLabel | StaticLabel, whenRefused: (failure: unknown) => void) {
  const printing = loggedInAudit(AnnualAuditServices.PrintLabel, { ...label, printer: printer()! })
  return succeeds(seenAt(name, text('printerText')), printing, whenRefused, { isAside: true })
}

function explain(failure: unknown, errorKey: TextKey) {
  const isOffline = refusalOf(failure).description?.includes('NOT_CONNECTED')
  // The next label asks for a printer again.
  if (isOffline) for (const key of [PRINTER, IS_LINKED]) appCache().remove(key)
  $kvToastr.error(text(isOffline ? 'printerNotInNetwork' : errorKey), 5000)
}
