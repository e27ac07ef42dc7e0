import dayjs from 'dayjs'
import { sum } from '@/core/formats/quantity'
import type { FreshSellItem, FreshShift } from './freshProduction.records'

/**
 * Finds the shift that the item is in now, and what is left to produce in it.
 * `hidesPlan` shows no plan where the item has no forecast, or its shifts are over.
 */
export function takeCurrentShift(item: FreshSellItem, { hidesPlan = false } = {}) {
  const running = item.shiftList.find((shift) => hasNoForecast(shift) || isRunning(shift))
  const shift = running ?? item.shiftList.find(({ shiftDesc }) => shiftDesc === 'No Shift')
  item.currentShift = shift
  if (!shift) return
  const isUnplanned = !running || hasNoForecast(running)
  if ((hidesPlan && isUnplanned) || shift.todayPlannedQty === undefined) shift.todayPlannedQty = '-'
  const { todayPlannedQty, todayActualProductionQty } = shift
  shift.todayRemainingQty = todayPlannedQty === '-' ? 0 : remaining(todayPlannedQty, todayActualProductionQty)
}

export const remaining = (planned: number | null | undefined, produced: number) =>
  Math.max(sum(planned ?? 0, -produced), 0)

const hasNoForecast = ({ shiftDesc }: FreshShift) => shiftDesc === 'No Forecast'

/** Neither its first second nor its last belongs to a shift. */
function isRunning({ shiftStartTime, shiftEndTime }: FreshShift) {
  const now = dayjs().startOf('second').valueOf()
  return today(shiftStartTime) < now && now < today(shiftEndTime)
}

const today = (time: string | null | undefined) =>
  time ? new Date(`${dayjs().format('MM/DD/YYYY')} ${time}`).getTime() : NaN
