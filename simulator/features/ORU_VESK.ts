/*
 * Simulates the services behind price markdowns: the label registry, the rules of an item, a
 * suggested price, the making of labels, corrections, waste, printing and a store lookup. Each
 * operation checks its request first and throws a Refusal if a value doesn't fit the store. Making
 * a label adds it to `store.markdownLabels`, where the registry finds it by its barcode. A later
 * correction or waste entry may name only a barcode that is in that list. Waste also lowers the
 * stock of the item.
 */
import { restOperation } from '../back-end/operation.ts'
import { settings } from '../back-end/settings.ts'
import { fieldsOfJson, readShape, type Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import { daysFromNow, withCheckDigit, type Item } from '../store/item.ts'
import { Refusal } from '../types.ts'

/** A markdown label in the registry. Prices are in hundredths. */
interface MarkdownLabel {
  barcode: string
  /**
   * Counts the markdowns of the item. The price suggestion takes off 30 percent for each.
   */
  iteration: number
  /** With its check digit. */
  originalUPC: string
  originalPrice: number
  sellPrice: number
  totalQuantity: number
  createTimestamp: string
  /** 30 days after the sell-by date. */
  expirationDate: string
  /** 0 damaged, 1 loose items, 2 split pack. */
  reasonCode: number
  /**
   * This and the fields below come from the damage entry of the request, and stay undefined if it
   * has none.
   */
  damageCode?: number
  damageSeverityCode?: number
  originCountry?: string
  sellablePackQuantity?: number
  fullPackQuantity?: number
}

/** The company's rules for markdowns of an item. */
interface MarkdownRules {
  markdownAllowed: 'Yes' | 'No'
  priceOverride: 'Yes' | 'No'
  overrideVariance: number
  largeQuantity: number
  checkMgrPriceOverrideTiming: boolean
  checkWasteDeadLineTiming: boolean
  markDownAllowedAtThisTime: boolean
  /**
   * Has no default in `markdownRules`, so it is absent unless the item's own exceptions set it.
   */
  minimumSellPrice?: number
  variableWeight: boolean
  replenishedByUnit: boolean
  uom: string
  damageEntryEnabled: 'Yes' | 'No'
  splitPackEnabled: 'Yes' | 'No'
  looseItemEnabled: 'Yes' | 'No'
  defaultMarkdownType: string
  /**
   * "Clothing", "Fresh" or "Non-Fresh", as `classOf` derives it from the department.
   */
  itemTypeClassification: string
  systemExpiryDateDamageAndSplitPack: number
}

declare module '../store/item.ts' {
  interface Item {
    /** The item's exceptions from the usual rules. */
    markdown?: Partial<MarkdownRules>
  }
}

declare module '../store.ts' {
  interface Store {
    markdownLabels: MarkdownLabel[]
  }
}

export const flags = ['@UA-VESK', '@UA-VESK-WASTE-ENTRY']

/**
 * Runs when the shared records are already in the store, so the items are there to make a label
 * for.
 */
export const records = ({ items }: Store): Pick<Store, 'markdownLabels'> => ({
  markdownLabels: newMarkdownLabels(items),
})

/**
 * Both addresses of the registry share this answer and differ only in their path.
 */
const registry = {
  domain: 'Vesk',
  method: 'GET',
  answer({ site, barcode }: Fields, store: Store) {
    // Compares texts, while `checkPlace` expects the site as a number.
    if (site !== store.site) throw new Refusal(`This is store ${store.site}, not ${site}`)
    const label = store.markdownLabels.find((one) => one.barcode === barcode)
    if (!label) throw new Refusal(`There is no markdown label ${barcode}`, 404)
    return { barcodedata: label }
  },
} as const

/**
 * The fields that the three entry operations share. The space at the end matters: `checkEntry`
 * appends further names directly, and without it the first would run into "totalQuantity".
 */
const ENTRY =
  'createTimestamp store country createdBy barcode originalItemNumber originalUPC eventCode expirationDate ' +
  'originalPrice sellPrice department itemDesc itemQty variableQty? totalQuantity '

export const operations = [
  restOperation({ ...registry, path: '/PelkBarcodeRegistryService-app/services/GB/:site/barcodes/:barcode' }),

  restOperation({
    ...registry,
    path: '/si/nolt/pelkbarcoderegistryservice/:country/:site/barcodes/:barcode',
  }),

  restOperation({
    domain: 'VeskConfig',
    method: 'POST',
    path: '/VeskConfigureService-app/services/app/currentMkdn/getConfigurationSummary',
    answer(request, store) {
      check(
        request,
        'configHierSelection(countryCode itemNbr businessUnitNbr deptNbr marketNbr? regionNbr? subdivNbr? baseDivNbr?) ' +
          'timestamp iteration',
      )
      // The numbers of the item and the department must be JSON numbers, because `itemOf` compares
      // them strictly.
      const { countryCode, businessUnitNbr, itemNbr, deptNbr } = request.configHierSelection
      checkPlace(countryCode, businessUnitNbr, store)
      return markdownRules(itemOf(itemNbr, deptNbr, store))
    },
  }),

  restOperation({
    domain: 'VeskCalculation',
    method: 'POST',
    path: '/calculationservicewrapper/services/suggestPrice',
    answer(request, store) {
      check(
        request,
        'itemNumber deptNumber businessUnit countryCode originalPrice quantity iteration timestamp expiresDays ' +
          'damageEntry(level? reason? newPackQty? originalPackQty? markdownType)? ' +
          'prevMarkdownData(prevMDPercentage prevMDQty prevMDTimestamp)?',
      )
      const { countryCode, businessUnit, itemNumber, deptNumber, originalPrice, iteration } = request
      checkPlace(countryCode, businessUnit, store)
      // Called only to refuse an unknown item. The price depends on the request alone.
      itemOf(itemNumber, deptNumber, store)
      // The first markdown gives 30 percent, the second 60, the third and all later ones 90.
      const percentage = Math.min(30 * iteration, 90)
      // The price times the remaining percentage is already in hundredths, so rounding gives whole
      // cents: 2.99 at 30 percent off is 209.3, then 209, then 2.09.
      const price = Math.round(originalPrice * (100 - percentage)) / 100
      return { statusCode: 200, price, percentage, reduction: 'PERCENT' }
    },
  }),

  restOperation({
    domain: 'VeskOrchestration',
    method: 'POST',
    path: '/Vesk-Orchestration-Service/services/orchestration',
    answer(request, store) {
      checkEntry(
        request,
        'languageCode iteration printerName priceEmbeddedBarcode percentage uom? pricingModel pricePerLb overridePrice? ' +
          'damageEntry(level? reason? newPackQty? originalPackQty? countryOfOrigin? countryOfOriginCode? markdownType)? ' +
          'wasPrice?',
        [1625, 1815],
        store,
      )
      // The store starts with one label, so the first new barcode is 4990001001. The numbers stay
      // distinct as long as labels are only appended.
      const barcode = String(4990001000 + store.markdownLabels.length)
      // Without an override the label gets the suggested sell price, and without a damage entry
      // the reads below yield undefined instead of failing.
      const { damageEntry = {}, sellPrice, overridePrice = sellPrice, totalQuantity } = request
      // Requests carry prices such as 2.09, the registry 209. A UPC sent as a number has lost its
      // leading zeros, so it is filled up to 11 digits before the check digit is added. A sell-by
      // date 5 days ahead gives an expiration date 35 days ahead.
      store.markdownLabels.push({
        barcode,
        iteration: request.iteration,
        originalUPC: withCheckDigit(String(request.originalUPC).padStart(11, '0')),
        originalPrice: Math.round(request.originalPrice * 100),
        sellPrice: Math.round(overridePrice * 100),
        totalQuantity,
        createTimestamp: request.createTimestamp,
        expirationDate: daysAgo(-30 - daysUntil(request.expirationDate)),
        reasonCode: damageEntry.markdownType ?? 3,
        damageCode: damageEntry.reason,
        damageSeverityCode: damageEntry.level,
        originCountry: damageEntry.countryOfOriginCode,
        sellablePackQuantity: damageEntry.newPackQty,
        fullPackQuantity: damageEntry.originalPackQty,
      })
      // The label text starts with "! ", which the print operation below demands, and its first
      // line ends with the number of copies.
      return {
        status: 'OK',
        barcode,
        cpcl: `! 0 200 200 230 ${totalQuantity}\nBARCODE 128 ${barcode}\nPRINT\n`,
      }
    },
  }),

  restOperation({
    domain: 'VeskOrchestration',
    method: 'POST',
    path: '/Vesk-Orchestration-Service/services/markdownCorrection',
    answer(request, store) {
      // Only checks the request. The registered label keeps its values.
      checkEntry(request, 'iteration printerName? priceEmbeddedBarcode pricePerLb', [5625, 1815], store)
      return { status: 200 }
    },
  }),

  restOperation({
    domain: 'VeskOrchestration',
    method: 'POST',
    path: '/Vesk-Orchestration-Service/services/wasteEntry',
    answer(request, store) {
      const item = checkEntry(request, 'damageCode', [1600, 1814], store)
      if (request.sellPrice !== 0) throw new Refusal('Waste sells for nothing')
      // Both sides are true or both false in a fitting request: event 1814 needs the barcode of a
      // label, and event 1600 needs null.
      if ((request.eventCode === 1814) !== (request.barcode !== null))
        throw new Refusal(`Event ${request.eventCode} does not fit the barcode ${request.barcode}`)
      // Without a variable quantity, the total has to match the item quantity.
      const { itemQty, totalQuantity, variableQty = totalQuantity } = request
      if (itemQty !== variableQty) throw new Refusal(`Either ${itemQty} or ${variableQty} is wasted`)
      // Changes the item in the store itself, so later replies show the lower stock. It comes
      // after all checks, so a refused entry takes nothing off.
      item.onHandQty -= itemQty
      return { status: 200 }
    },
  }),

  restOperation({
    domain: 'VeskPrintLabel',
    method: 'POST',
    path: '/PrintLabelService/RemotePrint',
    answer(request) {
      check(request, 'printerName printerPort quantity rawCPCL createdBy facility country')
      if (request.printerPort !== 6101) throw new Refusal(`No printer listens at ${request.printerPort}`)
      if (!request.rawCPCL.startsWith('! ')) throw new Refusal('That is no label')
      return 'SUCCESS'
    },
  }),

  restOperation({
    domain: 'VeskStoreHierarchy',
    method: 'GET',
    path: '',
    takes: 'nothing',
    headers: () => ({ 'KVT-SVC-Hash': undefined, 'KVT-SVC-Userid': undefined }),
    answer({ q, client_id }, { site, country }) {
      if (client_id !== settings.storeHierarchyClientId) throw new Refusal('The client is not known', 401)
      // The search must contain both terms. For store 1234 in the US they are "number:1234" and
      // "countryCode:US"; only the UK goes by another code here.
      const wanted = [`number:${site}`, `countryCode:${country === 'UK' ? 'GB' : country}`]
      const missing = wanted.find((one) => !q.includes(one))
      if (missing) throw new Refusal(`The search lacks ${missing}`)
      const code = (value: string) => ({ code: value })
      return {
        businessUnitDetail: [
          {
            baseAlignment: {
              market: code('118'),
              region: code('14'),
              subRegion: code('3'),
              subDivision: code('A'),
            },
            baseDivision: code('1'),
          },
        ],
      }
    },
  }),
]

/** Checks a request. A field with the value null counts as present. */
function check(request: Fields, shape: string) {
  // Works on a copy, so the operations still see null and can tell it from a text. Values such as
  // 0 and an empty text stay as they are. Only the outer fields are treated this way, not those of
  // nested records.
  const filled = Object.entries(request).map(([name, value]) => [name, value ?? 'null'])
  fieldsOfJson(Object.fromEntries(filled), readShape(shape), 'the request')
  // Absent and null times pass. Others need seconds and a zone: "08:30:00Z" and "08:30:00+01:00"
  // fit as the time of day, "08:30:00.000Z" doesn't.
  for (const time of [request.timestamp, request.createTimestamp, request.expirationDate])
    if (time && !/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d([+-]\d\d:\d\d|Z)$/.test(time))
      throw new Refusal(`"${time}" is no time here`)
}

/**
 * Does the checks that labels, corrections and waste have in common, and returns the item
 * concerned. The shape comes first, because the later checks rely on its fields. `more` names the
 * operation's extra fields, `events` the codes it accepts.
 */
function checkEntry(request: Fields, more: string, events: number[], store: Store): Item {
  check(request, ENTRY + more)
  checkPlace(request.country, request.store, store)
  // The default of 1 only lets an absent variable quantity pass the loop below; it isn't stored.
  const { createdBy, barcode, eventCode, variableQty = 1, totalQuantity } = request
  if (createdBy !== store.user.userid) throw new Refusal('Somebody else is signed in')
  if (!events.includes(eventCode)) throw new Refusal(`${eventCode} is another event`)
  // Null means that the item has no label yet, so there is nothing to look up.
  if (barcode !== null && !store.markdownLabels.some((label) => label.barcode === barcode))
    throw new Refusal(`There is no markdown label ${barcode}`, 404)
  // The negated comparison also catches NaN, and the type test refuses a number given as text.
  for (const quantity of [variableQty, totalQuantity])
    if (typeof quantity !== 'number' || !(quantity > 0)) throw new Refusal(`${quantity} is no quantity`)
  return itemOf(request.originalItemNumber, request.department, store)
}

function checkPlace(country: unknown, site: unknown, store: Store) {
  // The store keeps its site as text, the request must give a number: 1234 fits "1234", but the
  // text "1234" is refused.
  if (country !== store.country || site !== Number(store.site))
    throw new Refusal(`This is store ${store.site} in ${store.country}, not ${site} in ${country}`)
}

/**
 * Returns the store's own record, not a copy, so a caller's change lasts. The item must also
 * belong to the given department.
 */
function itemOf(itemNbr: unknown, department: unknown, { items }: Store): Item {
  const item = items.find((one) => Number(one.itemNbr) === itemNbr && Number(one.acctDeptNbr) === department)
  if (!item) throw new Refusal(`Department ${department} has no item ${itemNbr}`, 404)
  return item
}

/**
 * Rounds to whole days, so the moments between sending and answering don't matter: 4.99 days count
 * as 5. A past time gives a negative number.
 */
const daysUntil = (time: string) => Math.round((Date.parse(time) - Date.now()) / 86_400_000)

/**
 * Needs at least one item, and labels the first. The expiration in 32 days stands for a sell-by
 * date in 2 days, plus the usual 30.
 */
const newMarkdownLabels = ([item]: Item[]): MarkdownLabel[] => [
  {
    barcode: '4990000123',
    iteration: 1,
    originalUPC: withCheckDigit(item!.upc),
    originalPrice: 299,
    sellPrice: 199,
    totalQuantity: 3,
    createTimestamp: daysAgo(1),
    expirationDate: daysAgo(-32),
    reasonCode: 0,
    damageCode: 0,
    damageSeverityCode: 1,
  },
]

/**
 * The item's exceptions are spread last, so they replace the defaults one by one.
 */
const markdownRules = (item: Item): MarkdownRules => ({
  markdownAllowed: 'Yes',
  priceOverride: 'No',
  overrideVariance: 10,
  largeQuantity: 24,
  checkMgrPriceOverrideTiming: true,
  checkWasteDeadLineTiming: true,
  markDownAllowedAtThisTime: true,
  variableWeight: item.isVariableWeight,
  replenishedByUnit: false,
  uom: item.uom,
  damageEntryEnabled: 'Yes',
  splitPackEnabled: 'Yes',
  looseItemEnabled: 'Yes',
  defaultMarkdownType: 'DAMAGE',
  itemTypeClassification: classOf(item),
  systemExpiryDateDamageAndSplitPack: 5,
  ...item.markdown,
})

/**
 * Compares texts: "75" is clothing, "3" is fresh, "12" is neither.
 */
function classOf({ acctDeptNbr }: Item) {
  if (acctDeptNbr === '75') return 'Clothing'
  return ['1', '3', '4', '8'].includes(acctDeptNbr) ? 'Fresh' : 'Non-Fresh'
}

/** The services write times without fractions of a second. */
const daysAgo = (days: number) => daysFromNow(-days).replace(/\.\d+/, '')
