import { list } from '@/back-end/adapters/base'
import { wholeNumber } from './price-changes-locations-adapter.service'

/** An exception as the back end sends it, alone or in the list of an aisle. */
export interface SentException {
  upc: string
  itemNumber: string
  description: string
  itemSize?: string
  itemColor?: string
  retailGroup?: string
  priceChangeId: string
  workType: string
  screenActionCode: string
  priceChangeStatus?: string
  lateException?: string
  labelReason?: string
  /** Set if the law requires a new label. */
  labelRequired?: string
  countReason?: string
  isScanCountItem?: string
  onHandQuantity?: string
  priceChangeQuantity?: string
  currentRetailPrice?: string
  newRetailPrice?: string
  crossReferencePrimeItemNumber?: string
  salesFloor?: { modularLocations?: OneOrMany<SentPlace> }
}

type OneOrMany<T> = T | T[]

interface SentPlace {
  categoryNumber?: string
  sectionNumber?: string
  positionNumber?: string
}

interface SentCategory {
  id?: string
  description?: string
  modularSections?: OneOrMany<{ id?: string; items?: OneOrMany<SentException> }>
}

interface SentAisleSection {
  zone?: string
  aisle?: string
  section?: string
  modularCategories?: OneOrMany<SentCategory>
}

/** Older servers send no aisle sections. */
interface SentRetailGroup extends SentAisleSection {
  id: string
  aisleSections?: OneOrMany<SentAisleSection>
}

export interface SentExceptions {
  retailGroups?: OneOrMany<SentRetailGroup>
  priceChangeScreenBatchCount?: {
    countTabBatchCount?: string
    scountTabBatchCount?: string
    printTabBatchCount?: string
  }
}

export interface ActivationProgress {
  isCompleted: boolean
  pending: number
  total: number
}

interface ActivationReply {
  ActivateFailedList?: { ActivateFailedDetails?: unknown }
  PrintFailedList?: { PrintFailedDetails?: unknown }
}

export const PriceChangesActivitiesAdapter = {
  /** Without the counts, a completed aisle would look the same as an incomplete reply. */
  adaptPendingExceptions({ pendingPriceChangeList }: { pendingPriceChangeList?: SentExceptions }) {
    if (!pendingPriceChangeList?.priceChangeScreenBatchCount) throw new Error('the reply lacks the counts')
    return pendingPriceChangeList
  },

  /** The name of the reply varies. An empty reply means that nothing was activated. */
  adaptActivation(reply: Record<string, ActivationReply | undefined>) {
    if (!Object.keys(reply).length) throw new Error('the reply is empty')
    const [content] = Object.values(reply)
    return {
      isRefused: list(content?.ActivateFailedList?.ActivateFailedDetails).length > 0,
      isUnprinted: list(content?.PrintFailedList?.PrintFailedDetails).length > 0,
    }
  },

  adaptProgress: (reply: {
    pending_pc_status?: string
    pending_pc_count?: string
    total_item_count?: string
  }): ActivationProgress => ({
    isCompleted: reply.pending_pc_status === 'COMPLETED',
    pending: wholeNumber(reply.pending_pc_count),
    total: wholeNumber(reply.total_item_count),
  }),

  adaptRetailGroups({ ParamLabelList }: { ParamLabelList?: { ParamLabelDetails?: OneOrMany<SentLabels> } }) {
    const labels = list<SentLabels>(ParamLabelList?.ParamLabelDetails)
    const groups = labels.find(({ labelConfigName }) => labelConfigName === 'RETAIL_GROUP')
    return Object.fromEntries(
      list<SentLabel>(groups?.LabelConfigValueList).map(({ labelConfigCode, labelConfigValue }) => [
        labelConfigCode,
        labelConfigValue,
      ]),
    )
  },

  adaptItemExceptions: ({ items }: { items?: OneOrMany<SentException> }) => list<SentException>(items),
}

interface SentLabels {
  labelConfigName?: string
  LabelConfigValueList?: OneOrMany<SentLabel>
}

interface SentLabel {
  labelConfigCode: string
  labelConfigValue: string
}
