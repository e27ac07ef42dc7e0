import dayjs from 'dayjs'
import { reactive } from 'vue'
import { oncePerStore } from '@/back-end/once-per-store'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { readAhead } from '@/back-end/read-ahead'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { formatName } from '@/core/formats/helpers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { isOnNoFile, lookUpTyped, wantedUpc } from '@/shared/items/typed-number'
import type { BarcodeRegistryRecord, ConfigSummaryRequest, StoreHierarchy } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { toldCalls } from './told-calls'
import { VeskMarkDownItem, type MarkdownItem } from './vesk-markdown-item.service'
import { VeskScannerHelper } from './vesk-scanner-helper.service'

const { isVeskBarCode, convertToUPC, checkItemIsPriceEmbeddedBarCode } = VeskScannerHelper

const STORE_HIERARCHY = 'Store Hierarchy'

/**
 * Fetches the store's place in the company, which the markdown rules depend on. If that fails, the rules are looked
 * up by the store alone.
 */
export async function askForHierarchy() {
  const one = user.getUser()
  const ask = () => VeskServices.getStoreHierarchyData({ user: one })
  await $oruLoading.during(oncePerStore(STORE_HIERARCHY, one, ask)).catch(() => {})
}

/**
 * Finds an item by its barcode or its markdown label, together with its markdown rules. Throws if there is none. A
 * typed barcode may end in its check digit, which a scanned one lacks. If `expected` is given, any other item throws
 * `OtherItem`.
 */
export async function findMarkdownItem(
  value: string,
  isTyped: boolean,
  expected?: Ruled,
): Promise<MarkdownItem> {
  const ask = askedFromHere()
  const label = isVeskBarCode(value) ? await labelOf(value, ask) : undefined
  // The rules of an expected item need not wait until the item is found.
  const rules = expected && readAhead(rulesOf(expected, label, ask))
  const offeringOf = (upc: number) => findOffering(upc, value, ask)
  const { upc, offering } = label
    ? await offeringOf(convertToUPC(label.originalUPC!, true))
    : await (isTyped ? lookUpTyped(value, offeringOf) : offeringOf(wantedUpc(value)))
  const { item: found, accountingDepartment } = offering
  if (expected && found.number !== expected.itemNbr)
    throw new OtherItem(formatName(offering.globalTradeItem.description ?? ''))
  const item = VeskMarkDownItem.setItemDetails({
    offering,
    priceInBarcode: checkItemIsPriceEmbeddedBarCode(upc, offering.globalTradeItem.gtin),
    veskBarcodeData: label,
    configDetails: await (rules ??
      rulesOf({ itemNbr: found.number, acctDeptNbr: accountingDepartment?.number }, label, ask)),
  })
  return reactive(item)
}

/** Thrown for an item other than the expected one. The message is the description of the scanned item. */
export class OtherItem extends Error {}

type Ask = ReturnType<typeof toldCalls>

/**
 * Shows the loading overlay during each request. Once the associate has left the screen, no further request is sent.
 */
function askedFromHere(): Ask {
  const call = toldCalls()
  const isLeft = screens.whetherLeft()
  return async (...request) => {
    if (isLeft()) throw new Error('the scanner was left')
    return $oruLoading.during(call(...request))
  }
}

async function labelOf(veskCode: string, ask: Ask) {
  const { country, site } = user.getUser()
  const registry =
    country === 'UK' ? '/PelkBarcodeRegistryService-app/services/GB' : `/context/services/${country}`
  const label = await ask(
    VeskServices.GetVeskItemDetails,
    { veskCode },
    {
      appPortion: 'VeskScan',
      upc: veskCode,
      requestURL: `${registry}/${site}/barcodes/${veskCode}`,
      requestData: { veskCode },
    },
  )
  if (!label.originalUPC) throw { errorCode: 404, errorDesc: 'The label names no item' }
  return label
}

async function findOffering(upc: number, value: string, ask: Ask) {
  const offering = await ask(
    ItemLookupServicesPublic.GetProductOffering,
    { upc },
    {
      appPortion: 'VeskScan',
      upc: value,
      requestURL: '/mobility/getOruItemInfoForUpc',
      requestData: { upc },
    },
  )
  return { upc, offering }
}

/** The item to which the markdown rules belong. */
type Ruled = Pick<MarkdownItem, 'itemNbr' | 'acctDeptNbr'>

function rulesOf(item: Ruled, label: BarcodeRegistryRecord | undefined, ask: Ask) {
  const data = configurationRequest(item, label)
  const { configHierSelection, iteration, timestamp } = data
  return ask(
    VeskServices.GetItemMarkdownAndPriceOverrideStatus,
    { data },
    {
      appPortion: 'VeskGetConfigurationSummary',
      itemNumber: configHierSelection.itemNbr,
      deptNumber: configHierSelection.deptNbr,
      iteration,
      timestamp,
      requestURL: '/VeskConfigureService-app/services/app/currentMkdn/getConfigurationSummary',
      requestData: data,
    },
  )
}

function configurationRequest(
  { itemNbr, acctDeptNbr }: Ruled,
  label?: BarcodeRegistryRecord,
): ConfigSummaryRequest {
  const { country, site } = user.getUser()
  const hierarchy = appCache().get<StoreHierarchy>(STORE_HIERARCHY)
  return {
    configHierSelection: {
      countryCode: country,
      itemNbr: Number(itemNbr),
      businessUnitNbr: Number(site),
      deptNbr: Number(acctDeptNbr),
      ...(hierarchy && {
        marketNbr: hierarchy.market,
        regionNbr: hierarchy.region,
        subdivNbr: hierarchy.subDivision,
        baseDivNbr: hierarchy.baseDivision,
      }),
    },
    timestamp: dayjs().format(),
    iteration: Number(label?.iteration ?? 0) + 1,
  }
}

export const tellNotFound = () => tell('itemNotFound')

/**
 * After "Item not found", associates write the item off by hand. A lookup that failed must therefore show another
 * message.
 */
export const tellWhyNotFound = (failure: unknown) =>
  report(failure, () => {
    if (!wasCancelled(failure)) tell(isOnNoFile(failure) ? 'itemNotFound' : 'errItemLookup')
  })

function tell(reason: TextKey) {
  $kvToastr.error(text(reason), 3000)
}
