import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { sum } from '@/core/formats/quantity'
import { user } from '@/core/user'
import { settled } from '@/kit/changes'
import { itemsOf, type FreshProductArea, type FreshShift } from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** A quantity to record, of an item or a product. What is recorded twice counts twice. */
interface Production extends Change {
  /** "YYYY-MM-DD" */
  date: string
  qty: number
}

interface Order extends Production {
  upcNbr: number | string
  category: string
  shiftId: FreshShift['shiftId']
}

interface Breakout extends Production {
  breakoutProductId: number | string
}

export const orders = changesInDoubt<Order>({
  name: 'freshOrders',
  async now(order) {
    const plan = { date: planDate(order.date), reportType: order.category }
    const { getFreshProductionItems } = FreshProductionWebService
    return producedIn(await getFreshProductionItems({ user: user.getUser(), ...plan, forApp: true }), order)
  },
})

export const breakouts = changesInDoubt<Breakout>({
  name: 'breakouts',
  async now(breakout) {
    const { getBakeryBreakoutPlanService } = FreshProductionWebService
    const date = planDate(breakout.date)
    const products = await getBakeryBreakoutPlanService({ user: user.getUser(), date, forApp: true })
    return products.find(({ breakoutProductId }) => breakoutProductId === breakout.breakoutProductId)
      ?.todayBreakoutActualQty
  },
})

/** What an item's shift has produced so far. */
export const producedIn = (
  areas: readonly FreshProductArea[],
  { upcNbr, shiftId }: Pick<Order, 'upcNbr' | 'shiftId'>,
) =>
  itemsOf(areas)
    .find((item) => item.upcNbr === upcNbr)
    ?.shiftList.find((shift) => shift.shiftId === shiftId)?.todayActualProductionQty

/** So much more of something than was produced before. It belongs to the day of its plan. */
export const produce = (id: number | string, name: string, date: string, before: number, qty: number) => ({
  about: `${date} ${id}`,
  name: `${qty} ${name}`,
  date,
  qty,
  before,
  after: sum(before, qty),
})

/** The services write a day in two ways. */
const planDate = (date: string) => dayjs(date).format('MM-DD-YYYY')

export const today = () => dayjs().format('YYYY-MM-DD')

/**
 * How much of this was recorded today without an answer, so that the associate can't know of it. Nothing is answered
 * when they leave that open.
 */
export async function recordedUnheard(
  changes: typeof orders | typeof breakouts,
  id: number | string,
): Promise<number | undefined> {
  const former = await settled<Production>(changes, `${today()} ${id}`)
  return former?.reduce((total, { qty }) => sum(total, qty), 0)
}
