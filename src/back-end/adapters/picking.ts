import type { CallTimes } from '../transport/call'
import { readItemInfo } from './item-info'
import { readPicksInBin } from './picks-in-bin'

/** The result of the pick rules for an item. */
export interface MightPickResult {
  /** "0" or undefined if there is no need to pick. */
  pickNeed?: string
  /** Undefined if no rule succeeded. */
  lowestSuccessfulSensitivity?: string
}

export interface WorkedPick {
  /** The quantity that is left in the bin. */
  itemQtyToDisplay?: string
  addedToBinInd?: string
}

export const PickingAdapterPublic = {
  adaptGetOruItemInfoForUPC: readItemInfo,
  adaptGetPicksInBin: readPicksInBin,
  adaptWorkUserPick: (reply: WorkedPick, times: CallTimes) => ({ ...reply, ...times }),
}
