/*
 * Takes the associate from a scanned bin label to the screen on which that bin is counted.
 * isBinLabel judges the scanned text by its shape, findScannedBin turns it into a selection, and
 * workBin takes that selection in hand before it opens the screen. Label shape, lookup and target
 * screen all depend on appScope, which is read anew on each call.
 */
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { binSelectionOf, takeInHand, type BinSelection, type ListedBin } from '@/shared/bins/bin-selection'

const TOAST_MS = 5000
const isClub = () => appScope.isKorvoOrTallis === 'Tallis'

/** The screen on which a bin's content is counted. */
const binWork = () =>
  isClub() ? 'palletCountPallets' : appScope.international ? 'auditingMain' : 'backroomToolMain'

export function workBin(bin: BinSelection, dept: string) {
  const { sgln } = bin
  takeInHand(bin)
  const params = {
    palletCountPallets: { sgln, deptNbrs: dept, allDepts: dept === 'all' },
    auditingMain: { sgln },
    backroomToolMain: { sgln, sensitivityLevel: 0 },
  }
  return $stateLoader.go(binWork(), params[binWork()])
}

/**
 * A club label consists of digits alone. Elsewhere a first letter is enough, so "B001002004"
 * passes there and fails in a club.
 */
export const isBinLabel = (scanned: string) => (isClub() ? /^\d+$/ : /^[a-z]/i).test(scanned)

/** Finds the bin whose label was scanned. If there is none, tells the associate why. */
export async function findScannedBin(
  scanned: string,
  says = { unknown: about(scanned, 'errBinFind'), failed: about(scanned, 'errBinLookup') },
): Promise<BinSelection | undefined> {
  const found = await answerTo<ListedBin[]>(
    isClub()
      ? logged('Counts', BinningServicesPublic.GetBinListTallis, { alBarCode: scanned })
      : logged('Counts', BinningServicesPublic.GetBinList, { binBarcode: scanned }),
    (failure) => {
      // A caller's says.failed is used only outside clubs, and not for a cancelled lookup.
      if (isClub()) $kvBasicPopup.show({ msg: text('errBinLookup') })
      else if (!wasCancelled(failure)) $kvToastr.error(says.failed, TOAST_MS)
    },
  )
  if (found?.[0]) return binSelectionOf(found[0])
  // An empty list means that the label is unknown. An undefined answer gets no second message
  // here.
  if (found) $kvToastr.error(says.unknown, TOAST_MS)
}

/** In some languages this text starts with a blank, in others it doesn't. */
const about = (scanned: string, key: TextKey) => `${scanned} ${text(key).trim()}`
