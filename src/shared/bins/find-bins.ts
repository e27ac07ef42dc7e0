import { BinningServicesPublic } from '@/back-end/operations/binning'
import { failedWith, orNone, wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { patterns } from '@/kit/fields/patterns'
import { $kvSearchBar, type SearchBarOptions } from '@/kit/search-bar/show-search-bar'

/** Lets the associate type a bin where there is no label to scan. */
export const typeBin = () =>
  appScope.isKorvoOrTallis === 'Tallis'
    ? typed({ inputType: 'text', pattern: patterns.validateTallisBin })
    : typeStoreBin()

/** By aisle, rack and slot. Where bins are counted, a club has such ones, too. */
export const typeStoreBin = (inputType: 'text' | 'tel' = 'text') =>
  typed({ inputType, keyPress: $keypressValidation.checkBinAndPallet })

/** Without any part of a bin, a search would find them all. */
async function typed(allowed: SearchBarOptions): Promise<string> {
  const wanted = await $kvSearchBar.showSearchBar({ placeholder: text('enterBin'), ...allowed })
  if (/[a-z\d]/i.test(wanted)) return wanted
  $kvToastr.error(text('errScanOrEnterBin'), 3000)
  return ''
}

/** A store's bin, as in "001/002/003". What is left out widens the search. */
export function storeBin(typed: string) {
  const [aisle = '', rack = '', slot = ''] = typed.split('/')
  return { aisle, rack, slot }
}

/** A section's text, such as "A12-3" or "1BAK12-3", or the number on its label. Zones have one letter or four characters. */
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

/** Why a search gave no bins: nothing matches, or it failed. */
export const tellNoBins = (failure?: unknown) =>
  $kvModal.start(
    failedWith(failure, 500)
      ? { title: text('noLocation'), content: text('errNoBins') }
      : { title: text('errText'), content: text('errBinList') },
  )

/**
 * Whether a bin's label was scanned in place of an item, which the associate is told. Cases may begin with a letter,
 * too, so the back end has to say.
 */
export async function isLabelOfBin(scanned: string): Promise<boolean> {
  if (!patterns.validBinScan.test(scanned)) return false
  const search = orNone(logged('Binning', BinningServicesPublic.GetBinList, { binBarcode: scanned }), 500)
  try {
    if (!(await $oruLoading.during(search)).length) return false
  } catch (failure) {
    return wasCancelled(failure)
  }
  $audio.error()
  $kvToastr.error(text('errScanEnterUPC'), 3000)
  return true
}
