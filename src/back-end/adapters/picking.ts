import type { CallTimes } from '../transport/call'
import { readItemInfo } from './item-info'
import { readPicksInBin } from './picks-in-bin'

/** What the pick rules say of an item. */
export interface MightPickResult {
  /** 0 when there is no need to pick. */
  pickNeed: string
  /** Missing when no rule succeeded. */
  lowestSuccessfulSensitivity?: string
}

export interface WorkedPick {
  /** How many the bin still holds. */
  itemQtyToDisplay: string
  addedToBinInd?: string
}

export const PickingAdapterPublic = {
  adaptGetOruItemInfoForUPC: readItemInfo,
  adaptGetPicksInBin: readPicksInBin,
  adaptWorkUserPick: (reply: WorkedPick, times: CallTimes) => ({ ...reply, ...times }),
}
