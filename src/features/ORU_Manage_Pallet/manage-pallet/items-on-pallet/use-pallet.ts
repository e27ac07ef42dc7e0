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
  /** Called if the pallet doesn't exist, or if a required date isn't entered. */
  leave: () => void
  /** Called if loading fails. If it is missing, the screen offers to try again. */
  whenUnread?: () => void
  /** Whether the pallet is being counted. The count stays on the screen even if the pallet's content changes. */
  isCount?: boolean
  /** Whether other pallets can be combined with this one now. */
  canBeCombined?: () => Promise<boolean>
}

/** Loads a pallet and shows its items. */
export function usePallet(
  screen: Screen<'managePallet'>,
  { title, leave, whenUnread, isCount, canBeCombined }: PalletOptions,
) {
  const { palletId = '', pallet: justRead } = screen.params
  // The loaded pallet is used only once. When the screen is built again, the pallet may hold something else.
  screen.params.pallet = undefined
  const items = usePalletItems(screen, () => !read.hasFailed)
  let isCounting = false
  /** Whether the associate has moved the items of other pallets onto this one since it was loaded. */
  let isJoined = false

  screen.header(() => ({
    title: text(title),
    actions: [items.searchButton(), { label: text('moreText'), icon: 'more', onTap: showMenu }],
  }))

  const read = useAnswer(screen, {
    ask: (known?: PalletDetails | null) => readPallet(palletId, known),
    async whenAnswered(found) {
      if (!found) return leave()
      const { details, rows } = found
      // Items that are not on file stay on the pallet unseen. Only a count shows them.
      if (!isCount) items.itemsOnPallet = rows.filter(isKnown)
      else items.itemsOnPallet = isCounting ? withArrived(items.itemsOnPallet, rows, isJoined) : rows
      isCounting = true
      isJoined = false
      takeStoredDate(items, details)
      const lacksDate = !items.expDate && items.isExpDateRequired()
      if (lacksDate && !(await items.askForExpDate())) leave()
    },
    whyFailed: 'itemsInpalletNotFound',
    whenFailed: () => whenUnread?.(),
  })
  void read.ask(justRead)

  screen.on('palletChanged', (id, known) => {
    if (id !== palletId || screen.inFront) return
    isJoined = true
    void readAgain(known)
  })

  /** Loads the pallet again. Unsaved changes are dropped, as they would overwrite the new content; a count stays. */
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
    /** If loading failed, the screen must not show a list, as the pallet may hold other items. */
    read,
    readAgain,
  })
}
