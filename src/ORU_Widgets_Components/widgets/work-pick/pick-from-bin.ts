/*
 * Takes an item out of a bin in up to three steps: a check for an earlier count, a popup for the
 * quantity, and the call that books the pick. A counted bin first needs the associate's consent
 * and the deletion of its count. `pickFromBin` settles before the pick is made, so `whenPicked` is
 * what tells the caller of a success.
 */
import { reactive } from 'vue'
import { loggedTogether, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { markup } from '@/ORU_Mobile/core/markup'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import type { OruItemInfo } from '@/ORU_SOAPClient/adapters/item-info'
import type { BackroomLocation } from '@/ORU_SOAPClient/adapters/product-locations'
import { departmentIn } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { $kvBasicPopup } from '../../components/basic-popup/kv-basic-popup'
import { deletePrecount, isPrecounted } from '../../components/bins/precount'
import { $kvModal } from '../../components/modal/kv-modal'
import { $kvToastr } from '../../components/toastr'
import { user } from '../../components/user/user'
import { askForPick } from './pick-popup'

interface BinPick {
  item: OruItemInfo
  bin: BackroomLocation
  appSection: string
  whenPicked: (quantity: number) => void
}

/** Takes an item out of a bin. A bin that was counted ahead of the annual inventory loses that count. */
export async function pickFromBin(pick: BinPick) {
  const { bin, appSection } = pick
  // Taken before the first wait. Once the count is deleted, it keeps the pick popup from opening
  // over another screen.
  const isLeft = screens.whetherLeft()
  const isCounted = await isPrecounted(bin.SGLN!, appSection)
  // Undefined is not false here: it ends the pick, while false offers it at once.
  if (isCounted === undefined) return
  if (!isCounted) return offer(pick)
  $kvModal.start({
    title: text('preCountedBin'),
    content: markup`${text('precountedBinTitle')}<br><br>${text('precountedBinPickDesc')}`,
    hasTwoButtons: true,
    rightBtnText: text('continueTxt').toUpperCase(),
    rightBtnAction: () =>
      void deletePrecount(bin.SGLN!, appSection).then((isDeleted) => isDeleted && !isLeft() && offer(pick)),
  })
}

function offer(pick: BinPick) {
  const { upc, description, acctDeptNbr, casePackQty } = pick.item
  const item = reactive({ upc, description, acctDeptNbr, numAndDesc: '' })
  // A bin of type "Each" offers 1, another one a full case, such as 12.
  const offered = pick.bin.type === 'Each' ? 1 : casePackQty
  askForPick({
    item,
    bin: pick.bin.formatted,
    quantity: offered,
    // The offer goes along with the entry: 5 typed over an offered 12 sends 5 as `pickQty` and 12
    // as `pickableQtyFromBin`.
    onPick: (quantity) => void work(pick, quantity, offered),
    // The next item takes its place.
    shouldEnableScanner: true,
    scanToClose: true,
  })
  // The popup does not wait for the department. Its name is filled into the reactive item later,
  // and stays empty if the call fails.
  StoreServicesPublic.GetStoreDept({ user: user.getUser() })
    .then((known) => (item.numAndDesc = departmentIn(known, acctDeptNbr)?.numAndDesc ?? ''))
    .catch(() => {})
}

async function work(
  { item: { upc }, bin, appSection, whenPicked }: BinPick,
  quantity: number,
  offered: number,
) {
  // What was said of the pick before is over.
  $kvToastr.remove()
  const call = loggedTogether(appSection, { upc, pickedQty: quantity, backState: screens.behind?.state })
  const change = call(PickingServicesPublic.WorkUserPick, {
    sgln: bin.SGLN!,
    upc,
    currentUserInputQty: 1,
    pickQty: quantity,
    pickableQtyFromBin: offered,
    pickedByOruRule: 0,
  })
  // A failed pick ends here, before `whenPicked`, so the caller counts nothing as taken.
  if (!(await succeeds(change, () => $kvBasicPopup.show({ msg: text('errPickFail') })))) return
  whenPicked(quantity)
  $kvToastr.success(text('pickSuccess'), 5000)
}
