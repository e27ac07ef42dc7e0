import dayjs from 'dayjs'
import { weekNumber, weekStart } from '@/core/formats/fiscal-week'
import { floor10, formatWithNth } from '@/core/formats/helpers'
import { text } from '@/core/text'
import { list } from './base'

export interface MarkdownPlanEvent {
  /** The week of the fiscal year, such as "WK42". */
  week: string
  /** True for steps of this week and of earlier ones. */
  isHighlighted: boolean
  eventDescription: string
  /** Such as "-20%". */
  markdownPercent?: string
  date: string
}

/** The reply of the markdown service. Unknown values may be null. */
export interface SentMarkdownPlan {
  gateDetails?: MarkdownGate | MarkdownGate[] | null
  /** Such as "WEEKS OF SUPPLY". */
  strategyType?: string
  /** Set if the plan ends with a move to the clearance location. */
  outOfStockDate?: string | null
}

interface MarkdownGate {
  gateStatus?: string | null
  effectiveDt: string
  /** "PERCENT OFF", "DOLLAR OFF" or "PRICE POINT". */
  pricingType: string
  pricingValue: number | string
  /** The price after the markdown. */
  mdRetail?: number | string
}

/** Items that go to the claims department get this price. */
const CLAIMS_PRICE = 0.03

/** The steps of an item's markdown plan, sorted by date. `retail` is the current price. */
export function readMarkdownPlan(plan: SentMarkdownPlan, retail: number): MarkdownPlanEvent[] {
  const { gateDetails, outOfStockDate } = plan
  const gates = list<MarkdownGate>(gateDetails)
  const percentOff = percentages(gates, plan, retail)
  const events: MarkdownPlanEvent[] = []
  gates.forEach((gate, place) => {
    if (!isShown(gate, events.length > 0)) return
    const isForClaims = isPricePoint(gate) && Number(gate.pricingValue) === CLAIMS_PRICE
    const percent = percentOff(place)
    events.push({
      ...happening(gate.effectiveDt),
      eventDescription: isForClaims
        ? text('moveToClaimsText')
        : text('markdownText', { '^^^': formatWithNth(events.length + 1) }),
      markdownPercent: isForClaims || !Number.isFinite(percent) ? undefined : `-${percent}%`,
    })
  })
  if (outOfStockDate)
    events.push({ ...happening(outOfStockDate), eventDescription: text('moveToClearanceText') })
  return events.sort((one, other) => dayjs(one.date).diff(other.date))
}

/** An open gate is only planned. It is shown if a decided gate comes before it. */
const isShown = ({ gateStatus }: MarkdownGate, isFollowing: boolean) =>
  ['APPROVED', 'EXECUTED', 'REJECTED', ...(isFollowing ? ['OPEN'] : [])].includes(
    gateStatus?.toUpperCase() ?? '',
  )

const isPricePoint = ({ pricingType }: MarkdownGate) => pricingType.toUpperCase() === 'PRICE POINT'

/**
 * Returns a function that tells how many percent a gate takes off the price. Call it for each shown gate in order,
 * because percentages may add up.
 */
function percentages(gates: MarkdownGate[], { strategyType }: SentMarkdownPlan, retail: number) {
  const values = gates.map(({ pricingValue }) => Number(pricingValue))
  return (place: number): number | undefined => {
    switch (gates[place]!.pricingType.toUpperCase()) {
      case 'PERCENT OFF':
        if (strategyType!.toUpperCase() === 'WEEKS OF SUPPLY' && place)
          values[place] = Math.trunc(values[place]!) + Math.trunc(values[place - 1]!)
        return Math.trunc(values[place]!)
      case 'DOLLAR OFF': {
        const taken = values.slice(0, place + 1).reduce((sum, value) => sum + value, 0)
        return floor10((taken / (values[0]! + Number(gates[0]!.mdRetail))) * 100)
      }
      case 'PRICE POINT':
        return 100 - floor10((values[place]! / retail) * 100)
    }
  }
}

const happening = (date: string) => ({
  date,
  week: `WK${weekNumber(date)}`,
  isHighlighted: !dayjs(date).isAfter(weekStart().add(6, 'day')),
})
