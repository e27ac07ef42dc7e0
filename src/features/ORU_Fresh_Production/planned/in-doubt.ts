import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { sum } from '@/core/formats/quantity'
import { user } from '@/core/user'
import { settled } from '@/kit/changes'
import { itemsOf, type FreshProductArea, type FreshShift } from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** A produced quantity to record. The back end adds quantities up, so none may be sent twice. */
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

/** How much has been produced of an item in one shift. */
export const producedIn = (
  areas: readonly FreshProductArea[],
  { upcNbr, shiftId }: Pick<Order, 'upcNbr' | 'shiftId'>,
) =>
  itemsOf(areas)
    .find((item) => item.upcNbr === upcNbr)
    ?.shiftList.find((shift) => shift.shiftId === shiftId)?.todayActualProductionQty

/** Describes a quantity to record on top of what was produced before, on the day of the plan. */
export const produce = (id: number | string, name: string, date: string, before: number, qty: number) => ({
  about: `${date} ${id}`,
  name: `${qty} ${name}`,
  date,
  qty,
  before,
  after: sum(before, qty),
})

/** The service that reads the plan wants another date format than the one that records. */
export const planDate = (date: string) => dayjs(date).format('MM-DD-YYYY')

export const today = () => dayjs().format('YYYY-MM-DD')

/**
 * How much of this was recorded on a day by requests without a reply, which the associate can't know of. Resolves to
 * undefined if the associate was asked about them and didn't answer.
 */
export async function recordedUnheard(
  changes: typeof orders | typeof breakouts,
  id: number | string,
  day: string,
): Promise<number | undefined> {
  const former = await settled<Production>(changes, `${day} ${id}`)
  return former?.reduce((total, { qty }) => sum(total, qty), 0)
}
