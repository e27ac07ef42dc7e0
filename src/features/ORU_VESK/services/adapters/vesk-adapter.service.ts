import { list } from '@/back-end/adapters/base'
import { filled } from '@/back-end/operation'
import type {
  BarcodeRegistryRecord,
  EntryResult,
  ItemConfigSummary,
  OrchestrationResult,
  StoreHierarchy,
} from '../vesk.records'

type Reply = Record<string, any>

export const VeskAdapter = {
  /** Some replies wrap the record in `barcodedata`. Fields without a value may be null. */
  adapterBarcodeRegistry: (reply: Reply) =>
    filled(reply.barcodedata ?? reply) as unknown as BarcodeRegistryRecord,

  adapterItemMarkdownAndPriceOverrideStatus(reply: Reply): ItemConfigSummary {
    const rules: Reply = filled(reply)
    return {
      ...rules,
      markdown: rules.markdownAllowed === 'Yes',
      // A variance of 0 means that the price can't be changed.
      priceOverride: rules.priceOverride === 'Yes' && Number(rules.overrideVariance) !== 0,
      thresholdValue: rules.largeQuantity,
      managerPriceOverrideTiming: rules.checkMgrPriceOverrideTiming,
      wasteDeadLineTiming: rules.checkWasteDeadLineTiming,
    }
  },

  adapterOrchestrationService(reply: Reply | string): OrchestrationResult {
    const { status, errorCode, barcode, cpcl: rawCPCL } = isDone(reply) ? { status: 'OK' } : (reply as Reply)
    const label = { barcode: String(barcode ?? ''), rawCPCL }
    if (status === 'OK') return { statusCode: 200, ...label }
    // The back end made the label, but did not reach the printer.
    if (status === 'FAIL' && label.barcode && rawCPCL)
      return { statusCode: 300, ...label, errorDesc: 'Unable to connect to printer.' }
    return { statusCode: 400, ...((status ?? errorCode) === undefined && { isUnclear: true }) }
  },

  /** Reads the reply to a correction or a waste entry. */
  adapterEntry: (reply: Reply | string): EntryResult =>
    isDone(reply) ? { status: 200 } : (reply as EntryResult),

  /** Returns undefined if the company has no record of the store. */
  adapterStoreHierarchy({ businessUnitDetail }: Reply): StoreHierarchy | undefined {
    const { baseAlignment, baseDivision } = list<Reply>(businessUnitDetail)[0] ?? {}
    const { market, region, subRegion, subDivision } = baseAlignment ?? {}
    if (!market || !region || !subRegion || !subDivision || !baseDivision) return
    return {
      market: parseInt(market.code),
      region: parseInt(region.code),
      subRegion: parseInt(subRegion.code),
      subDivision: String(subDivision.code),
      baseDivision: parseInt(baseDivision.code),
    }
  },
}

/** The services may say "SUCCESS" in place of a record. */
const isDone = (reply: unknown) => typeof reply === 'string' && /^\W*(success|ok)\W*$/i.test(reply)
