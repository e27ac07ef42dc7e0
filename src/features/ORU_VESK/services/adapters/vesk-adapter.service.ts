import { filled } from '@/back-end/operation'
import type {
  BarcodeRegistryRecord,
  ItemConfigSummary,
  OrchestrationResult,
  StoreHierarchy,
} from '../vesk.records'

type Reply = Record<string, any>

export const VeskAdapter = {
  /** Some replies wrap the record. What it does not tell may be null. */
  adapterBarcodeRegistry: (reply: Reply) =>
    filled(reply.barcodedata ?? reply) as unknown as BarcodeRegistryRecord,

  adapterItemMarkdownAndPriceOverrideStatus(reply: Reply): ItemConfigSummary {
    if (!Object.keys(reply).length) throw new Error('the reply is empty')
    return {
      ...filled(reply),
      markdown: reply.markdownAllowed === 'Yes',
      // A price that may vary by nothing cannot be changed.
      priceOverride: reply.priceOverride === 'Yes' && reply.overrideVariance !== 0,
      thresholdValue: reply.largeQuantity,
      managerPriceOverrideTiming: reply.checkMgrPriceOverrideTiming,
      wasteDeadLineTiming: reply.checkWasteDeadLineTiming,
    }
  },

  adapterOrchestrationService({ status, barcode, cpcl: rawCPCL }: Reply): OrchestrationResult {
    if (status === 'OK') return { statusCode: 200, barcode, rawCPCL }
    // It made the label, but did not reach the printer.
    if (status === 'FAIL' && barcode && rawCPCL)
      return { statusCode: 300, barcode, rawCPCL, errorDesc: 'Unable to connect to printer.' }
    return { statusCode: 400 }
  },

  /** Nothing when the company does not know the store. */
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
