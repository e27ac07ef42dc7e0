import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'

/** Lets the associate type a pallet's number where its label can't be scanned. */
export const typePallet = () =>
  $kvSearchBar.showSearchBar({
    placeholder: text('searchInputPalletPlaceholder'),
    inputType: 'tel',
    keyPress: $keypressValidation.validatePallet,
  })
