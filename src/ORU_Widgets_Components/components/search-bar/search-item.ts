/*
 * Asks for an item number in the search bar and hands what was typed to the caller's lookup, or
 * shows a hint when nothing was.
 */
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { $kvToastr } from '../toastr'
import { $kvSearchBar } from './kv-search-bar.service'

/** Lets the associate type an item where there is nothing to scan. */
export async function searchItem(lookUp: (upc: string) => void, placeholder: TextKey = 'enterUPCorItem') {
  const typed = await $kvSearchBar.showSearchBar({
    placeholder: text(placeholder),
    inputType: 'number',
    keyPress: $keypressValidation.checkBinAndPallet,
    type: 'validatePallet',
  })
  // Done before the branch, as afterwards it would take away the hint as well.
  $kvToastr.remove()
  if (typed) lookUp(typed)
  else $kvToastr.success(text('errScanOrEnterItem'), 3000)
}
