import { list } from '@/back-end/adapters/base'
import { wholeNumber } from './price-changes-locations-adapter.service'

/** An exception as the back end sends it for a single item. */
export interface SentItemException {
  retailGroup?: string
  priceChangeId: string
  workType: string
  screenActionCode: string
  /** Set if the law requires a new label. */
  labelRequired?: string
  countReason?: string
}

/** An exception as the back end sends it in the list of an aisle. */
export interface SentException extends SentItemException {
  upc: string
  itemNumber: string
  description: string
  itemSize?: string
  itemColor?: string
  priceChangeStatus?: string
  lateException?: string
  labelReason?: string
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
  /** Without the counts of both tabs, an aisle would look completed while there is still work in the other tab. */
  adaptPendingExceptions({ pendingPriceChangeList = {} }: { pendingPriceChangeList?: SentExceptions }) {
    const { retailGroups, priceChangeScreenBatchCount } = pendingPriceChangeList
    if (retailGroups && !priceChangeScreenBatchCount) throw new Error('the reply lacks the counts')
    return pendingPriceChangeList
  },

  /** The lists of failed items are in the reply's element, whose name varies, or beside it. */
  adaptActivation(reply: ActivationReply & Record<string, unknown>) {
    const { ActivateFailedList, PrintFailedList }: ActivationReply = Object.assign(
      {},
      ...Object.values(reply),
      reply,
    )
    return {
      isRefused: list(ActivateFailedList?.ActivateFailedDetails).length > 0,
      isUnprinted: list(PrintFailedList?.PrintFailedDetails).length > 0,
    }
  },

  /** A reply without its element doesn't tell whether the label was changed. */
  adaptLabelChange(reply: ActivationReply & Record<string, unknown>) {
    if (!('printLabelChangeResponse' in reply)) throw new Error('the reply lacks the label change')
    return PriceChangesActivitiesAdapter.adaptActivation(reply)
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

  adaptItemExceptions: ({ items }: { items?: OneOrMany<SentItemException> }) =>
    list<SentItemException>(items),
}

interface SentLabels {
  labelConfigName?: string
  LabelConfigValueList?: OneOrMany<SentLabel>
}

interface SentLabel {
  labelConfigCode: string
  labelConfigValue: string
}
