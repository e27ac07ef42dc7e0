import dayjs from 'dayjs'
import { sum } from '@/core/formats/quantity'
import type { FreshSellItem, FreshShift } from './freshProduction.records'

/** Sets the item's current shift: the first one that is running or called "No Forecast", or else "No Shift". */
export function takeCurrentShift(item: FreshSellItem) {
  item.currentShift =
    item.shiftList.find((shift) => shift.shiftDesc === NO_FORECAST || isRunning(shift)) ??
    item.shiftList.find(({ shiftDesc }) => shiftDesc === NO_SHIFT)
}

/** The planned quantity of a shift. It is undefined for a current shift called "No Forecast" or "No Shift". */
export function plannedIn(shift: FreshShift | undefined, { currentShift }: FreshSellItem) {
  const isUnplanned = [NO_FORECAST, NO_SHIFT].includes(shift?.shiftDesc ?? '')
  return isUnplanned && shift!.shiftId === currentShift?.shiftId ? undefined : shift?.todayPlannedQty
}

/** How much remains to be produced. */
export const remaining = (planned: number | null | undefined, produced: number) =>
  Math.max(sum(planned ?? 0, -produced), 0)

/** How much remains to be produced in the current shift, if there is one. */
export const remainingOf = (item: FreshSellItem) =>
  item.currentShift &&
  remaining(plannedIn(item.currentShift, item), item.currentShift.todayActualProductionQty)

const NO_FORECAST = 'No Forecast'
const NO_SHIFT = 'No Shift'

/** The first and the last second of a shift don't count as part of it. */
function isRunning({ shiftStartTime, shiftEndTime }: FreshShift) {
  const now = dayjs().startOf('second').valueOf()
  return today(shiftStartTime) < now && now < today(shiftEndTime)
}

const today = (time: string | null | undefined) =>
  time ? new Date(`${dayjs().format('MM/DD/YYYY')} ${time}`).getTime() : NaN
