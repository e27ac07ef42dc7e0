import { BinningServicesPublic } from '@/back-end/operations/binning'
import { failedWith, orNone, wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { logged, unlogged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvModal } from '@/kit/dialogs/modal'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { patterns } from '@/kit/fields/patterns'
import { $kvSearchBar, type SearchBarOptions } from '@/kit/search-bar/show-search-bar'

/** Lets the associate type a bin if there is no label to scan. */
export const typeBin = () =>
  appScope.isKorvoOrTallis === 'Tallis'
    ? typed({ inputType: 'text', pattern: patterns.validateTallisBin })
    : typeStoreBin()

/** Lets the associate type aisle, rack and slot. Some bins of a club have these, too. */
export const typeStoreBin = (inputType: 'text' | 'tel' = 'text') =>
  typed({ inputType, keyPress: $keypressValidation.checkBinAndPallet })

async function typed(allowed: SearchBarOptions): Promise<string> {
  const wanted = await $kvSearchBar.showSearchBar({ placeholder: text('enterBin'), ...allowed })
  return namesBin(wanted) ? wanted : ''
}

/** Refuses an entry or a label without letters or digits, because the search would find all bins. */
export function namesBin(wanted: string): boolean {
  const isName = /[a-z\d]/i.test(wanted)
  if (!isName) $kvToastr.error(text('errScanOrEnterBin'), 3000)
  return isName
}

/** Reads a bin again. The list is empty if it no longer exists. */
export const findBin = (sgln: string) =>
  orNone(unlogged(BinningServicesPublic.GetBinList, { sgln, forApp: true }), 500)

/** Reads a store's bin, as in "001/002/003". Missing parts widen the search. */
export function storeBin(typed: string) {
  const [aisle = '', rack = '', slot = ''] = typed.split('/')
  return { aisle, rack, slot }
}

/** Reads a club's bin: "A12-3", "1BAK12-3" or the number on its label. A zone has one or four characters. */
export function clubBin(typed: string) {
  const [place = '', section] = typed.split('-')
  const zoneLength = /^[a-z]\d{1,3}$/i.test(place) ? 1 : 4
  return {
    alBarCode: /^\d+$/.test(typed) ? typed : '',
    zone: place.slice(0, zoneLength).toUpperCase(),
    aisle: place.slice(zoneLength),
    section,
  }
}

export const refuseBin = (bin: string) => $kvToastr.error(bin + text('errInvalidBin'), 5000)

/** Tells the associate why there are no bins: none matches, or the search has failed. */
export const tellNoBins = (failure?: unknown) =>
  $kvModal.start(
    failedWith(failure, 500)
      ? { title: text('noLocation'), content: text('errNoBins') }
      : { title: text('errText'), content: text('errBinList') },
  )

/**
 * Whether the associate has scanned a bin instead of an item. If so, they are told. The barcode of a case may begin
 * with a letter like a bin's, so the back end has to tell them apart.
 *
 * `unsaved` names the bin on the screen if it has scanned items. The associate may think that it is finished, and has to
 * answer a dialog before the next scan. Otherwise the items of the next bin would be recorded here.
 */
export async function isLabelOfBin(scanned: string, unsaved?: string): Promise<boolean> {
  if (!patterns.validBinScan.test(scanned)) return false
  const search = orNone(logged('Binning', BinningServicesPublic.GetBinList, { binBarcode: scanned }), 500)
  try {
    if (!(await $oruLoading.during(search)).length) return false
  } catch (failure) {
    return wasCancelled(failure)
  }
  $audio.error()
  if (unsaved) void $kvBasicPopup.show({ title: unsaved, msg: text('scanNoSave') })
  else $kvToastr.error(text('errScanEnterUPC'), 3000)
  return true
}
