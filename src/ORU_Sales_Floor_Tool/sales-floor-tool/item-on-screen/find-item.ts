import { note } from '@/ORU_Mobile/core/ask-back-end'
import { text } from '@/ORU_Mobile/core/text'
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
