import { note } from '@/ORU_Mobile/core/ask-back-end'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

type LookUp = (upc: string) => void

/** Looks a scanned item up, and refuses what cannot be one. */
export function findScannedItem(scanned: string | undefined, appSection: string, lookUp: LookUp) {
  // What was said of the item before is over, and so is typing.
  $kvToastr.remove()
  $kvSearchBar.getSearchBarInfo().searchBar?.remove()
  if (scanned && $keypressValidation.caseBarcode().test(scanned)) return lookUp(scanned)
  $kvToastr.success(text('errItemLookup'), 5000)
  note(appSection, { reason: 'Validation Error', scannedValue: scanned })
}

/** Lets the associate type an item where there is nothing to scan. */
export async function searchItem(lookUp: LookUp, placeholder: TextKey = 'enterUPCorItem') {
  const typed = await $kvSearchBar.showSearchBar({
    placeholder: text(placeholder),
    inputType: 'number',
    keyPress: $keypressValidation.checkBinAndPallet,
    type: 'validatePallet',
  })
  $kvToastr.remove()
  if (typed) lookUp(typed)
  else $kvToastr.success(text('errScanOrEnterItem'), 3000)
}
