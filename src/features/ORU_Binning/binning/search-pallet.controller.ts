/*
 * Looks up scanned or typed pallets and sends them on to the bin selection, one at a time or as a
 * list. `find` handles both kinds of input and branches on the mode. The list lives in `pallets`
 * for display and in the shared gathered pallets for the next screen, and `keep` updates both.
 * Changing the mode, cancelling and leaving all go through `areWanted`, whose three answers decide
 * what happens to the list.
 */
import { computed, ref } from 'vue'
import { withoutZeros } from '@/back-end/aisle-operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { hasNamedError, wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { typePallet } from '@/shared/bins/bin-work'
import {
  askAboutPallets,
  forgetPallets,
  gather,
  gatheredPallets,
  palletActions,
  type ScannedPallet,
} from './binning-pallets/gathered-pallets'

type Mode = 'single' | 'multiple'

const SECTION = 'SearchPallet'
const SINGLE = 'palletSingleMode'

/** Collects the pallets of a club that need a bin. In single mode, each pallet goes on to its bin at once. */
export function SearchPalletController(screen: Screen<'start-binning'>) {
  // Only a stored `false` selects the multiple mode, so a device without a stored choice starts in
  // single mode.
  const mode = ref<Mode>(appCache().get(SINGLE) === false ? 'multiple' : 'single')
  const pallets = ref<readonly ScannedPallet[]>([])

  screen.header(() => ({
    title: text('binningTxt'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => typePallet().then(find) }],
  }))
  // The pallets may have been binned since the last visit.
  screen.onBeforeEnter(() => (pallets.value = gatheredPallets()))
  screen.onEntered(screens.dropKept)
  screen.on('scanned', find)

  async function find(label = '') {
    if (!label) return $kvToastr.error(text('emptySearchParams'), 5000)
    // The zeros are removed before the comparison below, so a label scanned with and without them
    // counts as the same pallet.
    const palletID = withoutZeros(label)
    const search = logged(SECTION, AisleLocationServicesPublic.GetPalletUPC, { palletID, appName: true })
    if (!(await answerTo(search, tellNotFound))) return
    if (mode.value === 'single') return void $stateLoader.go('select-pallet', { palletID })
    if (pallets.value.some((pallet) => pallet.palletID === palletID))
      $kvToastr.info(text('palletWithPalletID') + palletID + text('alreadyAddedToTheList'), 5000)
    else keep([{ palletID }, ...pallets.value])
  }

  // Every change to the list has to go through here, or the next screen would work with other
  // pallets than the ones shown.
  function keep(gathered: readonly ScannedPallet[]) {
    pallets.value = gathered
    if (gathered.length) gather(gathered)
    else forgetPallets()
  }

  const next = () => void $stateLoader.go('select-pallet')

  /** Asks whether to bin the listed pallets. "No" empties the list. */
  async function areWanted(): Promise<boolean | undefined> {
    // True means go on with the pallets, false means there are none or they were given up, and
    // undefined means the question was left open. An empty list gives false without asking.
    const isWanted = pallets.value.length ? await askAboutPallets(pallets.value) : false
    if (isWanted === false) keep([])
    return isWanted
  }

  async function choose(chosen: Mode) {
    if (chosen === mode.value) return
    const isWanted = await areWanted()
    // Going on leaves the mode as it is. Only false reaches the switch below, so the mode never
    // changes while pallets are listed.
    if (isWanted) next()
    if (isWanted !== false) return
    mode.value = chosen
    appCache().add(SINGLE, chosen === 'single')
  }

  async function cancel() {
    if (await areWanted()) next()
  }

  screen.unfinished({
    isThere: () => !!gatheredPallets().length,
    async ask() {
      const isWanted = await areWanted()
      // Going on leads to the bin selection if this screen is still in front. Otherwise the result
      // is true only after a "No"; an open question gives false and keeps the pallets.
      return isWanted && screen.inFront ? { state: 'select-pallet' } : isWanted === false
    },
  })

  return {
    mode,
    choose,
    tabs: [
      { name: 'single' as const, text: text('singleText') },
      { name: 'multiple' as const, text: text('multiText') },
    ],
    invitation: computed(() =>
      text(mode.value === 'single' ? 'searchInputPalletPlaceholder' : 'searchInputPalletsPlaceholder'),
    ),
    pallets,
    actions: palletActions,
    next,
    cancel,
  }
}

/** The pallet doesn't exist only if the back end says so. Any other failure gets another message. */
async function tellNotFound(failure: unknown) {
  const msg = text(hasNamedError(failure) ? 'palletNotFound' : 'itemsInpalletNotFound')
  // A cancelled search ends without a message, because the user stopped it.
  if (!wasCancelled(failure)) await $kvBasicPopup.show({ msg })
}
