/*
 * Sends the requests for markdowns and turns the replies into the app's records. Each back-end
 * call goes through `callRest` with its own `dpdomain`, and where replies need reshaping, an
 * adapter does it before the caller sees them. Markdowns, corrections and waste entries share
 * `orchestrate`, because only the last part of the address, the data and the adapter differ. Two
 * answers can come without a back end: the place of a known store, and the list of countries.
 */
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { loadPart } from '@/core/load-part'
import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'
import { VeskAdapter } from './adapters/vesk-adapter.service'
import { knownHierarchy } from './known-stores'
import type {
  BarcodeRegistryRecord,
  ConfigSummaryRequest,
  CountryListEntry,
  EntryResult,
  ItemConfigSummary,
  MarkdownCorrectionRequest,
  MarkdownOrchestrationRequest,
  MarkdownToZeroRequest,
  OrchestrationResult,
  RemotePrintRequest,
  StoreHierarchy,
  SuggestedPrice,
  SuggestPriceRequest,
  WasteEntryRequest,
} from './vesk.records'

type Options<Data> = WrapperOptions & { data: Data }

/**
 * Milliseconds until `markdownToZeroService` resolves.
 */
const ZERO_MS = 2000

/** The back end's services for markdowns, their labels, corrections and waste entries. */
export const VeskServices = {
  // The address depends on the user's country and site, so a label is looked up in the user's own
  // store.
  GetVeskItemDetails({ user, veskCode }: WrapperOptions & { veskCode: string }) {
    return callRest<BarcodeRegistryRecord>({
      user,
      reads: true,
      dpdomain: 'Vesk',
      method: 'GET',
      urlSuffix: labelRegistry(user) + url`/${user.site}/barcodes/${veskCode}`,
      adapter: VeskAdapter.adapterBarcodeRegistry,
    })
  },

  // A POST that only reads: the request is too structured for an address, but records nothing.
  GetItemMarkdownAndPriceOverrideStatus(options: Options<ConfigSummaryRequest>) {
    return callRest<ItemConfigSummary>({
      ...options,
      reads: true,
      dpdomain: 'VeskConfig',
      method: 'POST',
      urlSuffix: '/VeskConfigureService-app/services/app/currentMkdn/getConfigurationSummary',
      adapter: VeskAdapter.adapterItemMarkdownAndPriceOverrideStatus,
    })
  },

  // Has no adapter, so the reply must already have the form of `SuggestedPrice`.
  GetCalculationItemMarkdownPrice(options: Options<SuggestPriceRequest>) {
    return callRest<SuggestedPrice>({
      ...options,
      reads: true,
      dpdomain: 'VeskCalculation',
      method: 'POST',
      urlSuffix: '/calculationservicewrapper/services/suggestPrice',
    })
  },

  /** Records a markdown and prints its label. */
  submitToOrchestrationService: (options: Options<MarkdownOrchestrationRequest>) =>
    orchestrate<OrchestrationResult>('orchestration', options, VeskAdapter.adapterOrchestrationService),

  correctMarkdown: (options: Options<MarkdownCorrectionRequest>) =>
    orchestrate<EntryResult>('markdownCorrection', options, VeskAdapter.adapterEntry),

  submitWasteEntryService: (options: Options<WasteEntryRequest>) =>
    orchestrate<EntryResult>('wasteEntry', options, VeskAdapter.adapterEntry),

  /** Prints a label again. */
  printVeskBarcode(options: Options<RemotePrintRequest>) {
    // Takes the print text from an earlier result and records no new markdown.
    return callRest({
      ...options,
      changes: true,
      dpdomain: 'VeskPrintLabel',
      method: 'POST',
      urlSuffix: '/PrintLabelService/RemotePrint',
    })
  },

  /** No back end accepts these entries, so nothing is sent. */
  async markdownToZeroService(_entry: Options<MarkdownToZeroRequest>) {
    await new Promise((resolve) => setTimeout(resolve, ZERO_MS))
    return { statusCode: 200, statusDetail: 'OK' }
  },

  // Resolves to undefined if the reply lacks a part of the hierarchy, so callers must handle that.
  async getStoreHierarchyData({ user }: WrapperOptions): Promise<StoreHierarchy | undefined> {
    const { site, country } = user
    const client = settings.storeHierarchyClientId
    // The request is made only if the table has no entry. It names the UK as GB, unlike the table.
    return (
      knownHierarchy(user) ??
      callRest({
        user,
        reads: true,
        dpdomain: 'VeskStoreHierarchy',
        method: 'GET',
        urlSuffix:
          url`?q=number:${site}&q=countryCode:${country === 'UK' ? 'GB' : country}` +
          url`&q=pageNum:1&q=numItemsPerPage:500&client_id=${client}`,
        ignoreDefaultHeaders: true,
        adapter: VeskAdapter.adapterStoreHierarchy,
      })
    )
  },

  // The list is imported on the first call rather than with this module.
  async getAllCountry(): Promise<readonly CountryListEntry[]> {
    const file = () => import('../vesk_markdowns/vesk-country-list-popup/vesk-country-list.json')
    return (await loadPart(file)).default
  },
}

/**
 * Gives the start of the address up to the country; the caller adds the site and the barcode.
 */
function labelRegistry({ country }: UserDetails) {
  if (country === 'UK') return '/PelkBarcodeRegistryService-app/services/GB'
  // Read at each call, so a changed environment takes effect at once.
  const service =
    settings.environment === 'certint' ? 'vesk/barcoderegistryservice' : 'pelkbarcoderegistryservice'
  return `/si/nolt/${service}` + url`/${country}`
}

/**
 * The fixed fields follow the spread, so options can't replace them. For example, "wasteEntry"
 * ends the address as /services/wasteEntry.
 */
const orchestrate = <Result>(operation: string, options: Options<object>, adapter: (reply: any) => Result) =>
  callRest<Result>({
    ...options,
    changes: true,
    dpdomain: 'VeskOrchestration',
    method: 'POST',
    urlSuffix: `/Vesk-Orchestration-Service/services/${operation}`,
    adapter,
  })
