import { markRaw, shallowRef } from 'vue'
import { bus } from '@/core/bus'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $printerSetup } from '../printing/printer-setup.service'
import { finderOf, rowsOf, type ModularRow } from './modular-rows'

/**
 * Lists the items of a modular, so that missing shelf labels can be printed. The associate scans a label that is
 * still there, and the list scrolls to it: the items without labels are next to it.
 */
export function PrintModLabelController(screen: Screen<'print-mod-label'>) {
  const { modItems, department, name } = screen.params.modular!
  const rows = markRaw(rowsOf(modItems))
  /** Each scan sets a new record, so that scanning the same label again scrolls to it again. */
  const located = shallowRef<{ row: ModularRow }>()

  screen.header(() => ({
    title: text(screens.behind?.state === 'item-lookup' ? 'itemInfoText' : 'printLabel'),
    isClosing: true,
    menu: false,
  }))

  screen.on('scanned', (scanned = '') => {
    const isMeant = finderOf(scanned)
    if (!isMeant) return
    const row = rows.find(isMeant)
    if (row) located.value = { row }
    else $kvToastr.error(text('errSectionWorkModItem'), 2000)
  })

  return {
    rows,
    located,
    department,
    name,
    print({ item, upc, mod }: ModularRow) {
      bus.broadcast('PRINT_LABEL_CLICKED', { item: { upc, itemNbr: item } })
      $printerSetup.show({
        context: 'item',
        id: item,
        autoPrint: $printerSetup.isAutoPrintOn(),
        modItem: mod,
      })
    },
    /** Closes the list first, so that the way back from the item leads to the screen before the list. */
    async lookUpItem({ upc }: ModularRow) {
      if (await screens.back()) void $stateLoader.go('item-lookup', { upc: Number(upc) })
    },
  }
}
