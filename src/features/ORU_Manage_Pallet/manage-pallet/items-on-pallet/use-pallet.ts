import dayjs from 'dayjs'
import { computed, reactive } from 'vue'
import { dateText } from '@/core/formats/dates'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { PalletDetails } from '@/shared/pallets/pallet-steps'
import { isKnown } from './pallet-item'
import { readPallet } from './read-pallet'
import { usePalletItems } from './use-pallet-items'

interface PalletOptions {
  title: TextKey
  /** There is nothing to do with the pallet: it is gone, or lacks a date that nobody enters. */
  leave: () => void
  whenItemsUnread?: () => void
  /** Items that the store does not know stay on the pallet as they are. */
  hidesUnknown?: boolean
}

/** A pallet of the store on the screen, with what it holds. */
export function usePallet(
  screen: Screen<'managePallet'>,
  { title, leave, whenItemsUnread, hidesUnknown }: PalletOptions,
) {
  const { palletId = '', pallet: justRead } = screen.params
  // Once this screen was left and is built anew, the pallet may hold something else.
  screen.params.pallet = undefined
  const items = usePalletItems(screen)

  screen.header(() => ({
    title: text(title),
    actions: [items.searchButton(), { label: text('moreText'), icon: 'more', onTap: showMenu }],
  }))

  const read = useAnswer(screen, {
    ask: (known?: PalletDetails | null) => readPallet(palletId, known),
    async whenAnswered(found) {
      if (!found) return leave()
      const { details, rows } = found
      items.itemsOnPallet = (rows ?? []).filter((row) => !hidesUnknown || isKnown(row))
      items.expDate = pallet.storedDate = details.palletExpDate
        ? dayjs(details.palletExpDate).toDate()
        : undefined
      if (!rows) {
        whenItemsUnread?.()
        return void $kvBasicPopup.show({ msg: text('itemsInpalletNotFound') })
      }
      const lacksDate = !items.expDate && items.isExpDateRequired()
      if (lacksDate && !(await items.askForExpDate())) leave()
    },
  })
  void read.ask(justRead)

  screen.on('palletChanged', (id, known) => {
    if (id === palletId) readAgain(known)
  })

  /** What was changed here before is never saved over what the pallet holds now. */
  function readAgain(known?: PalletDetails) {
    items.itemsOnPallet = []
    items.expDate = pallet.storedDate = undefined
    void read.ask(known)
  }

  const showMenu = () =>
    $kvContextMenu.showContextMenu({
      menuOptions: [
        {
          desc: text('printPalletLabelText'),
          onTap: () => $printerSetup.show({ context: 'pallet', id: palletId }),
        },
        {
          desc: text('combinePalletTitle'),
          onTap: () => void $stateLoader.go('combinePallet', { target: read.answer?.details }),
        },
      ],
    })

  const pallet = reactive({
    palletId,
    items,
    created: computed(() => dateText(read.answer?.details.dateData, 'MM/DD/YY', '')),
    /** The expiration date that the store has. */
    storedDate: undefined as Date | undefined,
    readAgain,
  })
  return pallet
}
