/*
 * Builds the menu for the item on the screen, with one list for clubs and another for stores.
 * Flags and device settings decide which store options appear, while the item's own state decides
 * the wording of the feature and activation options. Both lists read the item's header data
 * without a check, so it must be loaded before the menu is built.
 */
import { hasFeature, hasFlag } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'
import { $createPickFlow } from './create-pick-flow'
import { createPriceChange } from './create-price-change'
import { actOption } from './item-acts'
import { isActive, type ItemOnScreen } from './item-on-screen'
import { $pickOnDemandFlow } from './pick-on-demand-flow'

/** The menu of the item on the screen. */
export const itemMenu = (item: ItemOnScreen): MenuOption[] =>
  appScope.isKorvoOrTallis === 'Tallis' ? ofClub(item) : ofStore(item)

function ofStore(item: ItemOnScreen): MenuOption[] {
  const info = item.oruItemInfo!
  const createsPicks = !hasFlag('@UA-DISABLE-CREATE-PICK')
  // Is either false or a finished option. The list names it twice under opposite conditions, so it
  // follows the create-pick option if there is one and otherwise moves below the feature option,
  // but never appears twice.
  const picksOnDemand = !hasFlag('@UA-DISABLE-POD') && {
    desc: text('pickOnDemand'),
    onTap: () => void $pickOnDemandFlow.start(info),
  }
  // The indicators come with the offering, which may arrive after the header. Until then the item
  // counts as not on feature, and likewise as not active further down.
  const isOnFeature = item.indicators?.isOnFeature === 'true'
  const options: (MenuOption | false)[] = [
    { desc: text('print'), onTap: () => showPrintSetup(info) },
    $printerSetup.autoPrintOption(),
    changesPrices() && { desc: text('createPriceChange'), onTap: () => void createPriceChange(info) },
    createsPicks && createPickOption(item),
    createsPicks && picksOnDemand,
    actOption(isOnFeature ? 'removeItemOnFeature' : 'putItemOnFeature', info),
    !createsPicks && picksOnDemand,
    canFlex() && { desc: text('flexItemText'), onTap: () => flexItem(info) },
    actOption(isActive(item) ? 'setItemInactivate' : 'setItemActive', info),
  ]
  // Switched-off options stand in the list as false, which keeps the order readable in one place.
  // They must be dropped here.
  return options.filter((option) => option !== false)
}

const ofClub = (item: ItemOnScreen): MenuOption[] => [
  createPickOption(item),
  { desc: text('printSignsText'), onTap: () => $printerSetup.showSigns(item.oruItemInfo!) },
  {
    desc: text('batchQueueText'),
    onTap: () => $stateLoader.go('batch-queue', { state: 'item-lookup', upc: item.oruItemInfo!.upc }),
  },
]

const createPickOption = (item: ItemOnScreen): MenuOption => ({
  desc: text('createPick'),
  onTap: () => void $createPickFlow.start(item),
})

const changesPrices = () => hasFlag('@UA-STORE-PRICE-CHG') && !appScope.isBYOD

export const canFlex = () => hasFeature('@UA-AISLE-LOC')

/** Gives the item a place in addition to the one in its modular. */
export const flexItem = ({ upc, description, itemNbr }: StockedItem) =>
  $stateLoader.go('aisleLocFlexItem', { nbr: upc, desc: description, itemType: text('upc'), itemNbr })

const showPrintSetup = (item: StockedItem) =>
  $printerSetup.show({
    context: 'item',
    id: item.itemNbr,
    autoPrint: $printerSetup.isAutoPrintOn(),
    itemInfo: item,
  })
