import { appScope } from '@/core/app-scope'
import { text, type TextKey } from '@/core/text'
import { notSaved } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvContextMenu, type MenuOption } from '@/kit/dialogs/show-context-menu'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { typedAsScanned } from '../items/typed-number'
import type { BinSelection } from './bin-selection'

/** Lets the associate type the UPC of an item without a readable barcode. */
export const typeUpc = async () =>
  typedAsScanned(
    await $kvSearchBar.showSearchBar({
      placeholder: text('enterUpc'),
      inputType: 'tel',
      keyPress: $keypressValidation.validatePallet,
    }),
  )

/** Lets the associate type a pallet's number if the label can't be scanned. */
export const typePallet = () =>
  $kvSearchBar.showSearchBar({
    placeholder: text('searchInputPalletPlaceholder'),
    inputType: 'tel',
    keyPress: $keypressValidation.validatePallet,
  })

/** Opens the menu of a screen that works with one bin. */
export const showBinMenu = (bin: LabelledBin) =>
  $kvContextMenu.showContextMenu({ menuOptions: [printBinLabel(bin), $printerSetup.autoPrintOption()] })

export const printBinLabel = (bin: LabelledBin): MenuOption => ({
  desc: text('printBinLabel'),
  onTap: () => chooseBinLabel(bin),
})

type LabelledBin = Pick<BinSelection, 'bin' | 'sgln'>

/** Opens the printer setup for the bin's label. A club's bins are mostly aisle locations, which have another label. */
export function chooseBinLabel({ bin, sgln }: LabelledBin) {
  const isPlace = appScope.isKorvoOrTallis === 'Tallis' && !bin.includes('/')
  $printerSetup.show({ context: isPlace ? 'al' : 'bin', id: sgln })
}

/**
 * Asks what to do with the scanned items before the associate leaves. `inDoubt` names what was sent without a reply, and
 * `warning` says what else would happen.
 */
export const askAboutItems = (title: TextKey, question: TextKey, inDoubt?: string, warning = '') =>
  askYesOrNo(text(title), notSaved('scanNoBin', inDoubt) + warning + text(question))
