import dayjs from 'dayjs'
import { changesInDoubt } from '@/back-end/former-doubts'
import { sum } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { settled } from '@/kit/former-changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { itemsOf, type FreshProductArea, type FreshShift } from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** A quantity to record, of an item or a product. What is recorded twice counts twice. */
interface Production {
  about: number | string
  /** "YYYY-MM-DD" */
  date: string
  qty: number
  /** What had been produced before. */
  before: number
}

interface Order extends Production {
  category: string
  shiftId: FreshShift['shiftId']
}

export const orders = changesInDoubt<Order>({
  name: 'freshOrders',
  outlivesTheApp: true,
  async cameAbout(order) {
    const plan = { date: planDate(order.date), reportType: order.category }
    const { getFreshProductionItems } = FreshProductionWebService
    const areas = await getFreshProductionItems({ user: user.getUser(), ...plan, forApp: true })
    return isIn(producedIn(areas, order), order)
  },
})

export const breakouts = changesInDoubt<Production>({
  name: 'breakouts',
  outlivesTheApp: true,
  async cameAbout(breakout) {
    const { getBakeryBreakoutPlanService } = FreshProductionWebService
    const date = planDate(breakout.date)
    const products = await getBakeryBreakoutPlanService({ user: user.getUser(), date, forApp: true })
    const product = products.find(({ breakoutProductId }) => breakoutProductId === breakout.about)
    return isIn(product?.todayBreakoutActualQty, breakout)
  },
})

/** What an item's shift has produced so far. */
export const producedIn = (
  areas: readonly FreshProductArea[],
  { about, shiftId }: Pick<Order, 'about' | 'shiftId'>,
) =>
  itemsOf(areas)
    .find(({ upcNbr }) => upcNbr === about)
    ?.shiftList.find((shift) => shift.shiftId === shiftId)?.todayActualProductionQty

function isIn(produced: number | undefined, { before, qty }: Production) {
  if (produced === undefined) throw new Error('the plan no longer tells')
  return produced >= sum(before, qty)
}

/** The services write a day in two ways. */
const planDate = (date: string) => dayjs(date).format('MM-DD-YYYY')

export const today = () => dayjs().format('YYYY-MM-DD')

/**
 * How much of this was recorded today without an answer, so that the associate can't know of it. Nothing is answered
 * when they leave it as it is.
 */
export async function recordedUnheard(
  name: string,
  changes: typeof orders | typeof breakouts,
  about: Production['about'],
): Promise<number | undefined> {
  const former: Production[] | undefined = await settled<Production>(name, changes, about)
  return former?.filter(({ date }) => date === today()).reduce((total, { qty }) => sum(total, qty), 0)
}

/** The same quantity once more may be meant, or the second try of what was recorded already. */
export const isWantedToo = async (name: string, before: number, qty: number) =>
  !before || !!(await askYesOrNo(name, text('recordMore', { '<before>': before, '<more>': qty })))
