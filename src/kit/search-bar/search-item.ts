import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { $keypressValidation } from '../fields/keypress-validation'
import { $kvSearchBar } from './show-search-bar'

/** Lets the associate type the number of an item that they can't scan. */
export async function searchItem(lookUp: (upc: string) => void, placeholder: TextKey = 'enterUPCorItem') {
  const typed = await $kvSearchBar.showSearchBar({
    placeholder: text(placeholder),
    inputType: 'number',
    keyPress: $keypressValidation.checkBinAndPallet,
    type: 'validatePallet',
  })
  if (typed) lookUp(typed)
  else $kvToastr.error(text('errScanOrEnterItem'), 3000)
}
