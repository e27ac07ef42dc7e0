import { ref } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import type { ServiceError } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { answerTo, report, unlogged, useAnswer } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import type { RowAction } from '@/kit/lists/row-action'
import { leaveEmpty } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { binOn } from '@/shared/bins/bin-selection'
import { printBinLabel, typePallet } from '@/shared/bins/bin-work'
import type { ListedPallet } from '@/shared/pallets/pallet-list.vue'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'
import { PickingServices } from '../services/picking.service'
import { clubMenu } from './working-a-bin/club-menu'
import { palletsToPick } from './working-a-bin/pallets-to-pick'

/** Lists the pallets to pick from a bin in a club. Each is picked as a whole. */
export function PickingMainTallisController(screen: Screen<'pickingMainTallis'>) {
  const { bin, sgln } = binOn(screen) ?? { bin: '', sgln: '' }
  const pallets = ref<ListedPallet[]>([])
  /** After the associate has taken out the last pallet, the screen closes without a message. */
  let isWorked = false

  const askForPicks = () => unlogged(PickingServices.GetPicksInBinTallis, { sgln, allDepts: true })
  const picks = useAnswer(screen, {
    ask: askForPicks,
    whenAnswered({ palletsInBin }) {
      pallets.value = palletsToPick(palletsInBin)
      if (pallets.value.length) return
      void (isWorked ? screens.back() : leaveEmpty('noPicksinBin'))
    },
    whenFailed() {
      void screens.back()
      return 'errGetBinPickList'
    },
  })
  if (sgln) void picks.ask()
  else screen.onEntered(() => void screens.back())

  screen.header(() => ({
    title: text('pickingTxt'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: () => typePallet().then(pick) },
      clubMenu(lookAgain, printBinLabel({ bin, sgln })),
    ],
  }))
  screen.on('scanned', (label) => void pick(label))

  const wordsFor = (palletID: string) => seenAt(nameOfPallet(palletID), bin)

  async function pick(label = '') {
    if (!label) return
    const palletID = numberOn(label)
    if (!pallets.value.some((pallet) => pallet.palletID === palletID))
      return void $kvToastr.error(text('palletNotFound'), 5000)
    const change = () => unlogged(PickingServices.FinalizePickTallis, { palletID })
    const whenRefused = (failure: unknown) =>
      hasNoPicks(failure) ? drop(palletID, 'palletDeletedSuccessText') : 'pickErrorMsg'
    if (await succeeds(wordsFor(palletID), change, whenRefused, { lookAgain }))
      drop(palletID, 'pickSuccessText')
  }

  async function remove(palletID: string) {
    const palletIDList = [{ palletID }]
    const removal = () => unlogged(BinningServicesPublic.RemovePalletFromBin, { sgln, palletIDList })
    /** A colleague may have picked the pallet or moved it to another bin. Then it leaves the list. */
    async function whenRefused(failure: unknown) {
      const found = await answerTo(askForPicks(), 'palletRemoveErrorMsg')
      if (!found) return
      if (found.palletsInBin.some((pallet) => pallet.palletID === palletID))
        report(failure, 'palletRemoveErrorMsg')
      else drop(palletID, 'palletDeletedSuccessText')
    }
    if (await succeeds(wordsFor(palletID), removal, whenRefused, { lookAgain }))
      drop(palletID, 'palletDeletedSuccessText')
  }

  function drop(palletID: string, told: TextKey) {
    pallets.value = pallets.value.filter((pallet) => pallet.palletID !== palletID)
    $kvToastr.success(text(told), 5000)
    lookAgain()
  }

  /** Reloads the list, as the next pallet with the same item may appear. */
  function lookAgain() {
    isWorked = true
    picks.askAgain()
  }

  const actions = ({ palletID }: ListedPallet): RowAction[] => [
    { name: text('palletNotInBinText'), onTap: () => void remove(palletID) },
    { name: text('modifyText'), onTap: () => void $commonAisleServices.openPallet(palletID) },
    { name: text('print'), onTap: () => $printerSetup.show({ context: 'pallet', id: palletID }) },
  ]

  return { bin, pallets, actions }
}

/** If a pallet has nothing to pick, it leaves the list. The back end's message may be in English in any language. */
function hasNoPicks(failure: unknown) {
  const { errorDesc = '' } = failure as ServiceError
  return errorDesc === text('cantFinalizePallet') || /^Pallet cannot be finali[sz]ed/.test(errorDesc)
}

/** Labels from distribution centres have six extra digits in front. */
function numberOn(label: string) {
  const number = label.replace(/^0+/, '')
  return number.length < 20 ? number : number.slice(6)
}
