import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { note } from '@/kit/ask-back-end'
import { patterns } from '@/kit/fields/patterns'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'

type LookUp = (upc: string) => void

/** Looks up a scanned item, and refuses a barcode that can't be one. */
export function findScannedItem(scanned: string | undefined, appSection: string, lookUp: LookUp) {
  // The scan replaces the message about the previous item and an open search.
  $kvToastr.remove()
  $kvSearchBar.getSearchBarInfo().searchBar?.remove()
  if (scanned && patterns.caseBarcode.test(scanned)) return lookUp(scanned)
  $kvToastr.error(text('errItemLookup'), 5000)
  note(appSection, { reason: 'Validation Error', scannedValue: scanned })
}
