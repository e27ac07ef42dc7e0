import { appScope } from '@/ORU_Mobile/core/app-scope'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { $kvContextMenu, type MenuOption } from '../context-menu/kv-context-menu.service'
import { $kvSearchBar } from '../search-bar/kv-search-bar.service'

/** Lets the associate type what has no barcode that could be scanned. */
export const typeUpc = () =>
  $kvSearchBar.showSearchBar({
    placeholder: text('enterUpc'),
    inputType: 'tel',
    keyPress: $keypressValidation.validatePallet,
  })

/** Lets the associate type a pallet's number where its label can't be scanned. */
export const typePallet = () =>
  $kvSearchBar.showSearchBar({
    placeholder: text('searchInputPalletPlaceholder'),
    inputType: 'tel',
    keyPress: $keypressValidation.validatePallet,
  })

/** The menu of a screen that works one bin. */
export const showBinMenu = (sgln: string) =>
  $kvContextMenu.showContextMenu({ menuOptions: [printBinLabel(sgln), $printerSetup.autoPrintOption()] })

export const printBinLabel = (sgln: string): MenuOption => ({
  desc: text('printBinLabel'),
  onTap: () => $printerSetup.show({ context: binLabel(), id: sgln }),
})

/** A club's bins are places of its aisles. */
export const binLabel = () => (appScope.isKorvoOrTallis === 'Tallis' ? 'al' : 'bin')
