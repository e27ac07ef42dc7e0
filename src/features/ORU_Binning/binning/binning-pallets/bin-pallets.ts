import { shallowRef } from 'vue'
import type { TallisBinListEntry } from '@/back-end/adapters/binning'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { wasOffline } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { formatAisleFromObj } from '@/core/formats/helpers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo, logged, unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { tellNews } from '@/kit/still-true'
import type { NamedBin } from '@/shared/bins/binned'
import { clubBin, typeBin } from '@/shared/bins/find-bins'
import { findGone } from '@/shared/pallets/gone-pallets'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'
import { BinningServices } from '../../services/binning.service'
import { forgetPallets, gather, gatheredPallets, noteUnclear } from './gathered-pallets'

const FOUND = 'binInfo'

/** The result of the last bin search. */
export const foundBins = () => appCache().get<readonly TallisBinListEntry[]>(FOUND) ?? []

interface PalletBinning {
  appSection: string
  /** Called when several bins match, so that the associate can choose one. */
  whenSeveral: (bins: readonly TallisBinListEntry[]) => void
}

/** Puts the pallets into the bin that the associate scans, types or chooses. */
export function usePalletBinning(
  screen: Screen<'select-pallet'> | Screen<'multi-bin-select'>,
  { appSection, whenSeveral }: PalletBinning,
) {
  const { palletID } = screen.params
  const pallets = shallowRef(palletID ? [{ palletID }] : gatheredPallets())

  screen.header(() => ({
    title: text('binningTxt'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => typeBin().then(find) }],
  }))
  screen.on('scanned', find)
  screen.onEntered(() => {
    if (pallets.value.length) return
    $kvToastr.error(text('emptyPalletList'), 5000)
    void screens.returnTo('start-binning')
  })

  async function find(wanted = '') {
    if (!wanted) return
    const place = clubBin(wanted)
    if (!place.alBarCode && !place.aisle) return $kvToastr.error(text('zoneAisleReq'), 5000)
    const search = logged(appSection, BinningServicesPublic.GetBinListTallis, place)
    // A single match is filled at once, so the search is part of that change.
    const found = await answerTo(search, () => $kvBasicPopup.show({ msg: text('errBinLookup') }), {
      isChange: true,
    })
    if (!found) return
    appCache().add(FOUND, found)
    const [first] = found
    if (first && found.length === 1) void binInto({ bin: formatAisleFromObj(first), sgln: first.sgln })
    else if (found.length) whenSeveral(found)
    else $kvToastr.error(text('errBinFind'), 5000)
  }

  async function binInto({ bin, sgln }: NamedBin) {
    const place = placeOf(sgln.trim())
    const palletIDList = pallets.value.map(sent)
    const change = () => logged(appSection, BinningServices.FinalizeBinTALLIS, { ...place, palletIDList })
    const names = pallets.value.map(({ palletID }) => nameOfPallet(palletID)).join(', ')
    const name = text('intoBin', { '^^^': names, '###': bin })
    const lookAgain = () => noteUnclear({ pallets: pallets.value, name })
    if (
      !(await succeeds(repeatable(name), change, (failure) => void explain(failure, bin, place), {
        lookAgain,
      }))
    )
      return
    forgetPallets()
    $kvToastr.success(text(pallets.value.length > 1 ? 'successBinPlural' : 'successBin'), 5000)
    if (screen.inFront) void screens.returnTo('start-binning')
  }

  /**
   * A colleague may have combined a pallet with another one, or deleted the bin. Pallets that no longer exist leave the
   * list. Otherwise they would keep the others from being binned.
   */
  async function explain(failure: unknown, bin: string, place: ReturnType<typeof placeOf>) {
    const tellFailure = () => void $kvBasicPopup.show({ msg: text('notBinnedTitle') })
    if (wasOffline(failure)) return tellFailure()
    const gone = await findGone(pallets.value.map(({ palletID }) => palletID))
    if (!gone.length) {
      const search = unlogged(BinningServicesPublic.GetBinListTallis, place)
      const isThere = await $oruLoading.during(search).then(
        ({ length }) => length > 0,
        () => true,
      )
      return isThere ? tellFailure() : void tellNews(text('binGone', { '^^^': bin }))
    }
    pallets.value = pallets.value.filter(({ palletID }) => !gone.includes(palletID))
    if (!palletID) gather(pallets.value)
    if (!pallets.value.length && screen.inFront) void screens.returnTo('start-binning')
  }

  return { pallets, binInto }
}

/** Some bins have a place such as "A12-3" instead of a location number. */
function placeOf(sgln: string) {
  if (!Number.isNaN(Number(sgln))) return { sgln }
  const { zone, aisle, section } = clubBin(sgln)
  return { zone, aisle, section }
}

/** Labels from distribution centres have extra digits in front, which the store's server doesn't know. */
const sent = ({ palletID }: { palletID: string }) => ({
  palletID: palletID.length < 20 ? palletID : palletID.slice(-14),
})
