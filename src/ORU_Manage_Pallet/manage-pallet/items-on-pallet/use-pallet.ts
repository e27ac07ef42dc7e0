import { computed, reactive } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import type { PalletDetails } from '@/ORU_Mobile/services/pallet-steps'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { dateOf, readPallet, written } from './read-pallet'
import { usePalletItems } from './use-pallet-items'

interface PalletOptions {
  title: TextKey
  /** There is nothing to do with the pallet: it is gone, or lacks a date that nobody enters. */
  leave: () => void
  whenItemsUnread?: () => void
}

/** A pallet of the store on the screen, with what it holds. */
export function usePallet(screen: Screen<'managePallet'>, { title, leave, whenItemsUnread }: PalletOptions) {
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
      items.itemsOnPallet = found.rows
      items.expDate = pallet.storedDate = dateOf(found.details.palletExpDate)
      const lacksDate = !items.expDate && items.isExpDateRequired()
      if (lacksDate && !(await items.askForExpDate())) leave()
    },
    whenFailed() {
      whenItemsUnread?.()
      void $kvBasicPopup.show({ msg: text('itemsInpalletNotFound') })
    },
  })
  void read.ask(justRead)

  screen.on('palletCombined', (id, combined) => {
    if (id === palletId) void read.ask(combined)
  })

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
    created: computed(() => written(dateOf(read.answer?.details.dateData))),
    /** The expiration date that the store has. */
    storedDate: undefined as Date | undefined,
    readAgain: () => void read.ask(),
  })
  return pallet
}
