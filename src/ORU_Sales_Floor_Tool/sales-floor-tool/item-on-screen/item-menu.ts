/*
 * Builds the list of actions offered for one item: in Tallis mode sign printing and the batch
 * queue, otherwise print setup, the auto-print option and, where the feature is on, flexing.
 * Building the list reads texts and settings; the actions themselves wait for a tap, which calls
 * the print service or moves to another screen.
 */
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { hasFeature } from '@/ORU_Mobile/landing-page/app-config'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import type { StockedItem } from '@/ORU_Widgets_Components/widgets/item-inventory-card/stocked-item'

/** What can be done with the item on screen. */
export const itemMenu = (item: StockedItem): MenuOption[] =>
  appScope.isKorvoOrTallis === 'Tallis' ? ofClub(item) : ofStore(item)

/**
 * Holds two options, or three when canFlex() is true: otherwise the spread adds an empty array and
 * leaves no gap.
 */
const ofStore = (item: StockedItem): MenuOption[] => [
  { desc: text('print'), onTap: () => showPrintSetup(item) },
  $printerSetup.autoPrintOption(),
  ...(canFlex() ? [{ desc: text('flexItemText'), onTap: () => flexItem(item) }] : []),
]

const ofClub = (item: StockedItem): MenuOption[] => [
  { desc: text('printSignsText'), onTap: () => $printerSetup.showSigns(item) },
  {
    desc: text('batchQueueText'),
    onTap: () => $stateLoader.go('batch-queue', { state: 'item-lookup', upc: item.upc }),
  },
]

export const canFlex = () => hasFeature('@UA-AISLE-LOC')

/** Gives the item a place besides its modular's. */
export const flexItem = ({ upc, description, itemNbr }: StockedItem) =>
  $stateLoader.go('aisleLocFlexItem', { nbr: upc, desc: description, itemType: text('upc'), itemNbr })

/**
 * Reads the auto-print setting at the tap, so a change made after the menu was built still counts.
 */
const showPrintSetup = (item: StockedItem) =>
  $printerSetup.show({
    context: 'item',
    id: item.itemNbr,
    autoPrint: $printerSetup.isAutoPrintOn(),
    itemInfo: item,
  })
