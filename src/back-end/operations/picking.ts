/*
 * Builds the requests for looking up items and for asking about, creating, listing and working
 * picks, and hands each to `callStore`. Each method maps its options to the field names of one
 * back-end operation, and `differs` marks a value that depends on the route. Replies that need
 * reshaping pass through the picking adapter. A pick usually travels from `CreatePick` through
 * `GetPicksInBin` to `WorkPick`, while `WorkUserPick` also covers items without a pick. The
 * methods keep no state between calls.
 */
import { PickingAdapterPublic, type MightPickResult, type WorkedPick } from '../adapters/picking'
import type { BinPickItem } from '../adapters/picks-in-bin'
import { callStore, differs, input, type WrapperOptions } from '../operation'
import { StoreServicesPublic } from './store'

/**
 * Callers may pass values they don't know as undefined or NaN. Those of the item and the
 * application name are then left out of the request, and an unknown `qty` is sent as 0.
 */
interface MightPickOptions extends WrapperOptions {
  itemNbr?: string
  upc?: string | number
  primeItemNbr?: string
  primeUpcNbr?: string | number
  pickRuleSensitivity: number
  qty: number
  applicationName?: string
  sgln?: string
}

/**
 * The two numbers that `WorkPick` needs, so that callers need not have a whole item of a bin.
 */
type PickedItem = Pick<BinPickItem, 'itemNbr' | 'primeItemNbr'>

interface WorkUserPickOptions extends WrapperOptions {
  sgln: string
  upc: string | number
  currentUserInputQty: string | number
  pickQty: string | number
  pickableQtyFromBin: string | number
  /** The rule that created the pick, or 0 if an associate did. */
  pickedByOruRule: { ruleNbr: string; versionNbr: string } | 0
}

/** Operations that look up an item by its UPC, and bring stock from the backroom to the sales floor. */
export const PickingServicesPublic = {
  // Over SOAP the language is fixed to 101 whatever the user's is, and only the gateway gets the
  // user's own. A UPC that the store doesn't know makes the promise reject, with code 404 in the
  // tests.
  GetOruItemInfoForUPC({ user, upc }: WrapperOptions & { upc: string | number }) {
    return callStore({
      user,
      path: '/mobility/getOruItemInfoForUpc',
      account: 'inventory',
      service: 'GetBinItemInformation',
      action: '/StoreSystems/StoreServices/wsdl/GetBinItemInformation/1.0/getOruItemInfoForUpc',
      gateway: '/getOruItemInfoForUpc',
      fields: {
        getOruItemInfoForUpcRequest: {
          coreInput: input(user, { languageCode: differs({ soap: '101', gateway: user.language }) }),
          upc,
        },
      },
      reads: 'getOruItemInfoForUpcResponse',
      adapter: PickingAdapterPublic.adaptGetOruItemInfoForUPC,
    })
  },

  // Asks the pick rules whether an item should be brought from the backroom, without creating a
  // pick. There is no adapter, so callers get the values as strings, such as a `pickNeed` of "0".
  MightPick({ user, ...options }: MightPickOptions) {
    const { itemNbr, upc, primeItemNbr, primeUpcNbr, pickRuleSensitivity, qty, applicationName, sgln } =
      options
    return callStore<MightPickResult>({
      user,
      path: '/mobility/oruMightPick',
      account: 'inventory',
      service: 'OruMightPick',
      gateway: '/oruMightPick',
      fields: {
        oruMightPick: {
          input: inTheirLanguage(user),
          item: given({ itemNbr, upc, primeItemNbr, primeUpc: primeUpcNbr }),
          pickRuleSensitivity,
          // Without a known case pack, there is nothing to bring.
          totalItemQty: qty || 0,
          ...given({ applicationName }),
          bin: sgln ? { SGLN: sgln } : undefined,
        },
      },
      reads: 'oruMightPickResponse',
    })
  },

  // Creates a pick for `qty` of the item without naming a bin; `GetPicksInBin` then finds it where
  // the item is stored. The user is named inside the pick itself, not in a common input block as
  // in the other methods here.
  CreatePick({ user, itemNbr, qty }: WrapperOptions & { itemNbr: string; qty: string | number }) {
    return callStore({
      user,
      path: '/storemgmttools/createPick',
      account: 'storeManagement',
      namespace: '/DemandChain/StoreOperations/datatypes/MaintainPick/1.0/',
      action: '/DemandChain/StoreOperations/wsdl/MaintainPick/1.0//soap11/MaintainPick/createPick',
      gateway: '/createPick',
      qualified: 'all',
      fields: {
        createPickRequest: {
          pick: {
            item: { number: itemNbr },
            quantity: { amount: qty },
            user: { credentials: { userID: user.userid }, usertype: { type: '0' } },
          },
        },
      },
      changes: true,
    })
  },

  /** Works the pick of an item from a bin. If there is no pick yet, the back end creates one. */
  WorkUserPick({ user, sgln, upc, pickedByOruRule, ...quantities }: WorkUserPickOptions) {
    const { currentUserInputQty, pickQty, pickableQtyFromBin } = quantities
    // For a pick made by hand, `0 || {}` gives an empty object, so both numbers are undefined.
    // Destructuring a rule gives its own two numbers.
    const { ruleNbr, versionNbr } = pickedByOruRule || {}
    return callStore({
      ...workUserPick,
      user,
      gateway: '/workUserPick',
      fields: {
        workUserPick: {
          coreInput: input(user),
          bin: { SGLN: sgln },
          UPC: upc,
          currentUserInputQty,
          pickQty,
          pickableQtyFromBin,
          pickedByOruRule: { ruleNbr, versionNbr },
        },
      },
      adapter: PickingAdapterPublic.adaptWorkUserPick,
    })
  },

  /** Works all picks of a pallet. For clubs only. */
  WorkPickTallis({ user, palletID }: WrapperOptions & { palletID: string }) {
    // Shares path and reply name with `WorkUserPick`, but sends a pallet instead of a bin and
    // quantities. It names no gateway path, so the request goes through the store's server on
    // personal devices too. A pallet without open picks fails with code 404 in the tests.
    return callStore<WorkedPick>({
      ...workUserPick,
      user,
      fields: { workUserPick: { coreInput: inTheirLanguage(user), palletID } },
    })
  },

  // Lists the picks waiting in one bin. With `allDepts` set, `deptNbrs` is ignored and no
  // department list is sent. A bin without picks gives an empty `currentBinItems`.
  async GetPicksInBin({
    user,
    sgln,
    allDepts,
    deptNbrs,
  }: WrapperOptions & { sgln: string; allDepts: boolean; deptNbrs?: readonly (string | number)[] }) {
    // Loaded first because the adapter needs the departments to describe the items. If this fails,
    // the bin isn't asked for.
    const departments = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/getBinItemInformation',
      account: 'inventory',
      service: 'GetBinItemInformation',
      gateway: '/getBinItemInformation',
      fields: {
        getBinItemInformationRequest: {
          input: input(user),
          bin: { SGLN: sgln },
          allDept: allDepts,
          deptList: allDepts ? undefined : deptNbrs,
        },
      },
      reads: 'getBinItemInformationResponse',
      adapter: (reply) => PickingAdapterPublic.adaptGetPicksInBin(reply, departments),
    })
  },

  /** Works an existing pick. */
  WorkPick({
    user,
    sgln,
    pickItem,
    qtyPicked,
  }: WrapperOptions & {
    sgln: string
    /**
     * Takes an entry of `GetPicksInBin`, which wraps its item, or the bare item.
     */
    pickItem: PickedItem | { item: PickedItem }
    qtyPicked: string | number
  }) {
    // The prime number goes out as `primeItemNbr` and the item's own as `itemScanned`, so the two
    // must not be swapped.
    const { primeItemNbr, itemNbr } = 'item' in pickItem ? pickItem.item : pickItem
    return callStore({
      user,
      path: '/mobility/finalizePick',
      account: 'inventory',
      service: 'FinalizePick',
      gateway: '/finalizePick',
      fields: {
        finalizePickRequest: {
          input: inTheirLanguage(user),
          bin: { SGLN: sgln },
          primeItemNbr,
          qtyPicked,
          itemScanned: itemNbr,
        },
      },
      changes: true,
    })
  },
}

/**
 * What the two methods that work picks by `workUserPick` have in common. It may stand below them
 * because it is read only when they are called. `as const` keeps the exact strings as types
 * instead of widening them to `string`.
 */
const workUserPick = {
  path: '/mobility/workUserPick',
  account: 'inventory',
  service: 'workUserPick',
  changes: 'workUserPickResponse',
} as const

/**
 * The common input block with the user's language set explicitly. Methods that call `input(user)`
 * directly leave the language to that function.
 */
const inTheirLanguage = (user: WrapperOptions['user']) => input(user, { languageCode: user.language })

/** Leaves out values that are undefined, empty, 0 or NaN. */
const given = (fields: Record<string, string | number | undefined>) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
