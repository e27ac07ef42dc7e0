import { appScope } from '@/ORU_Mobile/core/app-scope'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { failedWith } from '@/ORU_SOAPClient/service-error'
import { $kvModal } from '../modal/kv-modal'
import { $kvSearchBar } from '../search-bar/kv-search-bar.service'
import { $kvToastr } from '../toastr'

/** Lets the associate type a bin where there is no label to scan. Without any part of one, a search would find them all. */
export async function typeBin(inputType: 'text' | 'tel' = 'text'): Promise<string> {
  const typed = await $kvSearchBar.showSearchBar({
    placeholder: text('enterBin'),
    inputType,
    ...(appScope.isKorvoOrTallis === 'Tallis'
      ? { pattern: $keypressValidation.validateTallisBin() }
      : { keyPress: $keypressValidation.checkBinAndPallet }),
  })
  if (/[a-z\d]/i.test(typed)) return typed
  $kvToastr.success(text('errScanOrEnterBin'), 3000)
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

export const refuseBin = (bin: string) => $kvToastr.success(bin + text('errInvalidBin'), 5000)

/** Why a search gave no bins: nothing matches, or it failed. */
export const tellNoBins = (failure?: unknown) =>
  $kvModal.start(
    failedWith(failure, 500)
      ? { title: text('noLocation'), content: text('errNoBins') }
      : { title: text('errText'), content: text('errBinList') },
  )
