import { computed, reactive } from 'vue'
import { dateText } from '@/core/formats/dates'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { nameOfPallet, type PalletDetails } from '@/shared/pallets/pallet-steps'
import { withArrived } from './counted-rows'
import { takeStoredDate } from './pallet-changes'
import { isKnown } from './pallet-item'
import { readPallet } from './read-pallet'
import { usePalletItems } from './use-pallet-items'

interface PalletOptions {
  title: TextKey
  /** There is nothing to do with the pallet: it is gone, or lacks a date that nobody enters. */
  leave: () => void
  /** Without it, the screen offers to try again. */
  whenUnread?: () => void
  /** What stands on the screen is a count: it holds, whatever joins the pallet meanwhile. */
  isCount?: boolean
  /** Whether other pallets can join this one now. */
  canBeCombined?: () => Promise<boolean>
}

/** A pallet of the store on the screen, with what it holds. */
export function usePallet(
  screen: Screen<'managePallet'>,
  { title, leave, whenUnread, isCount, canBeCombined }: PalletOptions,
) {
  const { palletId = '', pallet: justRead } = screen.params
  // Once this screen was left and is built anew, the pallet may hold something else.
  screen.params.pallet = undefined
  const items = usePalletItems(screen, () => !read.hasFailed)
  let isCounting = false

  screen.header(() => ({
    title: text(title),
    actions: [items.searchButton(), { label: text('moreText'), icon: 'more', onTap: showMenu }],
  }))

  const read = useAnswer(screen, {
    ask: (known?: PalletDetails | null) => readPallet(palletId, known),
    async whenAnswered(found) {
      if (!found) return leave()
      const { details, rows } = found
      // Items that the store does not know stay on the pallet as they are, unless it is counted.
      if (!isCount) items.itemsOnPallet = rows.filter(isKnown)
      else items.itemsOnPallet = isCounting ? withArrived(items.itemsOnPallet, rows) : rows
      isCounting = true
      takeStoredDate(items, details)
      const lacksDate = !items.expDate && items.isExpDateRequired()
      if (lacksDate && !(await items.askForExpDate())) leave()
    },
    whyFailed: 'itemsInpalletNotFound',
    whenFailed: () => whenUnread?.(),
  })
  void read.ask(justRead)

  screen.on('palletChanged', (id, known) => {
    if (id === palletId && !screen.inFront) void readAgain(known)
  })

  /** What was changed here before is never saved over what the pallet holds now. */
  function readAgain(known?: PalletDetails) {
    if (!isCount) {
      items.itemsOnPallet = []
      items.expDate = items.storedDate = undefined
    }
    return read.ask(known)
  }

  const showMenu = () =>
    $kvContextMenu.showContextMenu({
      menuOptions: [
        {
          desc: text('printPalletLabelText'),
          onTap: () => $printerSetup.show({ context: 'pallet', id: palletId }),
        },
        { desc: text('combinePalletTitle'), onTap: () => void combine() },
      ],
    })

  async function combine() {
    if (canBeCombined && !(await canBeCombined())) return
    if (!read.hasFailed) void $stateLoader.go('combinePallet', { target: read.answer?.details })
  }

  return reactive({
    palletId,
    name: nameOfPallet(palletId),
    items,
    created: computed(() => dateText(read.answer?.details.dateData, 'MM/DD/YY', '')),
    /** Until the items were read, nobody can tell what else stands on the pallet. */
    read,
    readAgain,
  })
}
