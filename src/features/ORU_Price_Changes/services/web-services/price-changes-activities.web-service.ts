/*
 * Turns flat options into the nested fields of the store's pricing operations, and leaves the
 * reading of most replies to an adapter. The three activations share `activate`, which throws if
 * the reply reports a failure, so callers need not inspect a result. Requests that alter something
 * in the store are marked with `changes`.
 */
import { callStore, input, type FieldValue, type ForChange, type WrapperOptions } from '@/back-end/operation'
import { pricing } from '@/back-end/pricing-operation'
import type { UserDetails } from '@/core/user'
import {
  PriceChangesActivitiesAdapter,
  type ActivationProgress,
  type SentExceptions,
  type SentItemException,
} from '../adapters/price-changes-activities-adapter.service'

interface LabelOptions extends WrapperOptions {
  itemNumber: string
  labelType: string
  /** The printer's MAC address. */
  printer: string
}

/** Selects the work of a department, of an aisle, or of both. */
export interface PendingExceptionsQuery extends ForChange {
  /**
   * An empty string counts as no department.
   */
  deptNum?: string
  screenActionCodeList: readonly string[]
  /**
   * Sent as the list of work type exceptions, in spite of its name.
   */
  skuActivityCode: readonly string[]
  /** True selects items without a place, false those in the aisle. */
  noLocation?: boolean
  /**
   * The zone and the aisle are sent only if `noLocation` is false. Otherwise they are ignored
   * without an error.
   */
  zone?: string
  aisle?: string
  sortBy?: string
}

/** The requests for pending price changes and the work on them. */
export const PriceChangesActivitiesWebService = {
  // The change is identified by its id alone. `onLabel` drops the item number that is still in
  // `label`.
  activatePriceChange: ({
    user,
    priceChangeId,
    pcAction,
    ...label
  }: LabelOptions & { priceChangeId: string; pcAction: string }) =>
    activate(user, 'activatePriceChange', {
      priceChangeIDList: { priceChangeID: priceChangeId },
      ...onLabel(label),
      Action: pcAction,
    }),

  // Has no price change id, so the item number identifies the work. The reply needs an adapter of
  // its own.
  activateLabelChange: ({ user, itemNumber, ...label }: LabelOptions) =>
    activate(
      user,
      'printLabelChange',
      { itemNumList: { itemNum: itemNumber }, ...onLabel(label) },
      PriceChangesActivitiesAdapter.adaptLabelChange,
    ),

  // Identified by the item number too. The UPC is not among the options, so its field is sent as a
  // question mark.
  activateTempPriceChange: ({
    user,
    itemNumber,
    tpaAction,
    ...label
  }: LabelOptions & { tpaAction: string }) =>
    activate(user, 'activateTempPriceChange', {
      item: { itemNumber, upcNumber: '?' },
      ...onLabel(label),
      Action: tpaAction,
    }),

  /** The progress of an activation that got no reply. */
  checkPendingPriceChangeCount: ({ user, itemNumber }: WrapperOptions & { itemNumber: string }) =>
    callStore<ActivationProgress>({
      ...pricing('checkPendingPriceChangeCount'),
      user,
      fields: {
        checkPendingPriceChangeCount: {
          coreInput: input(user),
          item: { itemNbr: itemNumber, upcNbr: '?' },
        },
      },
      reads: 'checkPendingPriceChangeCountResponse',
      forApp: true,
      adapter: PriceChangesActivitiesAdapter.adaptProgress,
    }),

  // `noLocation` has three states. With false, zone A and aisle 12 go out as the aisle location.
  // With true, only the flag selects the items. If it is undefined, neither restricts the list,
  // and the department alone narrows the place.
  getPendingExceptions: ({
    user,
    forApp,
    deptNum,
    zone,
    aisle,
    noLocation,
    ...query
  }: WrapperOptions & PendingExceptionsQuery) =>
    callStore<SentExceptions>({
      ...pricing('getPendingPriceChangeDetails'),
      user,
      forApp,
      fields: {
        getPendingPriceChangeDetails: {
          input: input(user),
          deptNbr: deptNum || undefined,
          screenActionCodeList: { screenActionCode: query.screenActionCodeList },
          workTypeExceptionList: { workTypeException: query.skuActivityCode },
          noLocation,
          aisleLocation: noLocation === false ? { zone, aisle } : undefined,
          sortBy: query.sortBy,
          getPendingLateExceptionsFlag: 'N',
          lateExceptionPeriod: '3',
        },
      },
      reads: 'getPendingPriceChangeDetailsResponse',
      adapter: PriceChangesActivitiesAdapter.adaptPendingExceptions,
    }),

  /** The names of the retail groups, by their codes. */
  getRetailGroups: ({ user }: WrapperOptions): Promise<Record<string, string>> =>
    callStore({
      ...pricing('getPriceChangeConfigParams'),
      user,
      fields: { getPriceChangeConfigParams: { input: input(user) } },
      reads: 'getPriceChangeConfigParamsResponse',
      adapter: PriceChangesActivitiesAdapter.adaptRetailGroups,
    }),

  /** The pending work of one item. */
  getItemPriceChangeDetails: ({
    user,
    itemNumber,
    workTypes,
    forApp,
  }: WrapperOptions & ForChange & { itemNumber: string; workTypes: readonly string[] }): Promise<
    SentItemException[]
  > =>
    callStore({
      ...pricing('scanPointPriceChangeDetails'),
      user,
      forApp,
      qualified: ['workTypeExceptionList'],
      fields: {
        scanPointPriceChangeDetails: {
          input: input(user),
          item: { itemNbr: itemNumber },
          workTypeExceptionList: { workTypeException: workTypes },
        },
      },
      reads: 'scanPointPriceChangeDetailsResponse',
      adapter: PriceChangesActivitiesAdapter.adaptItemExceptions,
    }),

  // Finds the item by its UPC, unlike the other requests for one item. No adapter is given, so
  // nothing is read from the reply here.
  updatePriceChangeQuantity: ({
    user,
    upc,
    priceChangeId,
    ...count
  }: WrapperOptions & {
    upc: string
    priceChangeId: string
    /**
     * May be a fraction, such as 12.5.
     */
    priceChangeQty: number
    /** Whether the count is submitted. Otherwise it is only saved. */
    finalizeAction: boolean
  }) =>
    callStore({
      ...pricing('updatePriceChangeQuantity'),
      user,
      fields: {
        updatePriceChangeQuantity: {
          coreInput: input(user),
          item: { upcNbr: upc },
          priceChangeId,
          finalizeAction: count.finalizeAction,
          priceChangeQty: count.priceChangeQty,
        },
      },
      changes: true,
    }),
}

/**
 * Picks just these two fields, so that other options, such as the item number, don't slip into the
 * request when callers spread the result.
 */
const onLabel = ({ labelType, printer }: Pick<LabelOptions, 'labelType' | 'printer'>) => ({
  labelType,
  PrinterMACAddress: printer,
})

/** The price is active, but its label was not printed. */
export const NOT_PRINTED = 503

/** Also throws if the reply lists the item among the failed ones. */
async function activate(
  user: UserDetails,
  operation: string,
  fields: Record<string, FieldValue>,
  adapter = PriceChangesActivitiesAdapter.adaptActivation,
) {
  // The name of the operation is also the element that wraps its fields, so both come from the
  // same argument.
  const { isRefused, isUnprinted } = await callStore({
    ...pricing(operation),
    user,
    qualified: ['priceChangeIDList', 'itemNumList'],
    fields: { [operation]: { input: input(user), ...fields } },
    changes: true,
    adapter,
  })
  // Checked first: if the reply reports both failures, the refusal must win, because the other
  // error tells callers that the price is active.
  if (isRefused) throw { errorCode: '500', errorDesc: 'The price change was not activated' }
  // The price has already changed at this point. A caller that treats this like a refusal would
  // report an active price as inactive. The code is compared as text, hence the conversion.
  if (isUnprinted) throw { errorCode: String(NOT_PRINTED), errorDesc: 'The label was not printed' }
}
