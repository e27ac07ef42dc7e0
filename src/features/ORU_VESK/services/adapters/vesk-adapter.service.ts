import { filled } from '@/back-end/operation'
import type {
  BarcodeRegistryRecord,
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
    if (!Object.keys(reply).length) throw new Error('the reply is empty')
    return {
      ...filled(reply),
      markdown: reply.markdownAllowed === 'Yes',
      // A variance of 0 means that the price can't be changed.
      priceOverride: reply.priceOverride === 'Yes' && reply.overrideVariance !== 0,
      thresholdValue: reply.largeQuantity,
      managerPriceOverrideTiming: reply.checkMgrPriceOverrideTiming,
      wasteDeadLineTiming: reply.checkWasteDeadLineTiming,
    }
  },

  adapterOrchestrationService({ status, barcode, cpcl: rawCPCL }: Reply): OrchestrationResult {
    if (status === 'OK') return { statusCode: 200, barcode, rawCPCL }
    // The back end made the label, but did not reach the printer.
    if (status === 'FAIL' && barcode && rawCPCL)
      return { statusCode: 300, barcode, rawCPCL, errorDesc: 'Unable to connect to printer.' }
    return { statusCode: 400 }
  },

  /** Returns undefined if the company has no record of the store. */
  adapterStoreHierarchy({ businessUnitDetail }: Reply): StoreHierarchy | undefined {
    const { baseAlignment, baseDivision } = businessUnitDetail?.[0] ?? {}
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
