import dayjs from 'dayjs'
import { weekNumber, weekStart } from '@/core/formats/fiscal-week'
import { formatWithNth } from '@/core/formats/helpers'
import { text } from '@/core/text'

export interface MarkdownPlanEvent {
  /** "WK42" */
  week: string
  /** It falls into this week, or did before. */
  isHighlighted: boolean
  eventDescription: string
  /** "-20%" */
  markdownPercent?: string
  date: string
}

/** What the service does not tell may be null. */
export interface SentMarkdownPlan {
  gateDetails?: MarkdownGate[] | null
  /** Such as "WEEKS OF SUPPLY". */
  strategyType?: string
  /** Set when the plan ends with a move to the clearance location. */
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

/** The price of what goes to the claims department. */
const CLAIMS_PRICE = 0.03

/** The steps of an item's markdown, by their dates. `retail` is its price now. */
export function readMarkdownPlan(plan: SentMarkdownPlan, retail: number): MarkdownPlanEvent[] {
  const { gateDetails, outOfStockDate } = plan
  const gates = gateDetails ?? []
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

/** Open gates are plans that follow from what was decided. */
const isShown = ({ gateStatus }: MarkdownGate, isFollowing: boolean) =>
  ['APPROVED', 'EXECUTED', 'REJECTED', ...(isFollowing ? ['OPEN'] : [])].includes(
    gateStatus?.toUpperCase() ?? '',
  )

const isPricePoint = ({ pricingType }: MarkdownGate) => pricingType.toUpperCase() === 'PRICE POINT'

/** What each gate takes off the price, asked for in their order. */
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
        return Math.trunc((taken / (values[0]! + Number(gates[0]!.mdRetail))) * 100)
      }
      case 'PRICE POINT':
        return 100 - Math.trunc((values[place]! / retail) * 100)
    }
  }
}

const happening = (date: string) => ({
  date,
  week: `WK${weekNumber(date)}`,
  isHighlighted: !dayjs(date).isAfter(weekStart().add(6, 'day')),
})
