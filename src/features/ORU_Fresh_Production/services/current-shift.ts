import dayjs from 'dayjs'
import { sum } from '@/core/formats/quantity'
import type { FreshSellItem, FreshShift } from './freshProduction.records'

/** Finds the shift that the item is in now: the first one that runs or has no forecast, and else "No Shift". */
export function takeCurrentShift(item: FreshSellItem) {
  item.currentShift =
    item.shiftList.find((shift) => shift.shiftDesc === NO_FORECAST || isRunning(shift)) ??
    item.shiftList.find(({ shiftDesc }) => shiftDesc === NO_SHIFT)
}

/** Nothing is planned now where there is no forecast, or where the shifts are over. */
export function plannedIn(shift: FreshShift | undefined, { currentShift }: FreshSellItem) {
  const isUnplanned = [NO_FORECAST, NO_SHIFT].includes(shift?.shiftDesc ?? '')
  return isUnplanned && shift!.shiftId === currentShift?.shiftId ? undefined : shift?.todayPlannedQty
}

/** What is left to produce. */
export const remaining = (planned: number | null | undefined, produced: number) =>
  Math.max(sum(planned ?? 0, -produced), 0)

/** In the current shift, if there is one. */
export const remainingOf = (item: FreshSellItem) =>
  item.currentShift &&
  remaining(plannedIn(item.currentShift, item), item.currentShift.todayActualProductionQty)

const NO_FORECAST = 'No Forecast'
const NO_SHIFT = 'No Shift'

/** Neither its first second nor its last belongs to a shift. */
function isRunning({ shiftStartTime, shiftEndTime }: FreshShift) {
  const now = dayjs().startOf('second').valueOf()
  return today(shiftStartTime) < now && now < today(shiftEndTime)
}

const today = (time: string | null | undefined) =>
  time ? new Date(`${dayjs().format('MM/DD/YYYY')} ${time}`).getTime() : NaN
