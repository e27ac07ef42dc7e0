import { appConfig } from '@/core/app-config'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { useBinSearch } from '@/shared/bins/bin-search'
import { menus } from '@/shared/menus'
import type { FreshFreightResult } from '../services/adapters/backroomTool-adapter.service'
import { showAddBin } from './adding-a-bin/add-bin'
import { askAboutCase, whyNotProcessed } from './fresh-freight/ask-about-case'

/**
 * The start screen of the backroom tool. Scanning a bin label opens the bin; scanning a fresh case opens its truck.
 */
export function BackroomToolStartController(screen: Screen<'backroomToolStart'>) {
  const search = useBinSearch(screen, text('capPicksText'), (scanned) => void processNewFreight(scanned))
  /** The first case of a truck, kept while the associate links a printer. */
  let firstCase: FreshFreightResult | undefined

  screen.header(() => ({
    title: text('backroomToolTxt'),
    back: false,
    actions: [search, { label: text('moreText'), icon: 'more', onTap: showContextMenu }],
  }))

  screen.onEntered(() => {
    const oruItem = screens.justLeft?.state === 'printer-setup' ? firstCase : undefined
    firstCase = undefined
    if (oruItem && hasPrinter()) void $stateLoader.go('backroomFreshMain', { oruItem })
  })

  /** Cases that stay in the backroom get a label, so a printer must be linked first. */
  async function processNewFreight(barCode: string) {
    const oruItem = await answerTo(askAboutCase(barCode).freight(), whyNotProcessed('scanBinFirstText'))
    if (!oruItem) return
    if (hasPrinter()) return void $stateLoader.go('backroomFreshMain', { oruItem })
    firstCase = oruItem
    $printerSetup.show({ context: 'inventory', autoPrint: $printerSetup.isAutoPrintOn() })
  }

  return {
    /** The same entries as in the side menu, without this screen. */
    brOptions: menus
      .getBackroomToolOptions(appConfig()?.features ?? [])
      .filter(({ state }) => state !== screen.state),
  }
}

const hasPrinter = () => !!$printerSetup.getCurrentSettings().printer

const showContextMenu = () =>
  $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text('addBinTitle'), onTap: showAddBin }] })
