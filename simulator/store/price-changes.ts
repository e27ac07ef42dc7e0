import type { Item } from './item.ts'

/** A change of an item's price or label that an associate has to work. */
export interface PendingPriceChange {
  id: string
  upc: string
  /** The kind of change, such as "PRICE_CHANGE" or "LABEL_CHANGE". */
  exception: string
  /** "PC" is a price change by the head office, "LC" a new label, for example. */
  workType: string
  /** The next step: "PRT" activates the price, all others are counts that come first. */
  screenActionCode: string
  countReason?: string
  labelReason?: string
  /** 'true' if the law requires the new label. */
  labelRequired?: string
  retailGroup: string
  newRetail?: number
  /** The quantity that was counted for this change. */
  quantity?: number
  isLate?: boolean
  /** A change by the store itself: a clearance, or a temporary price. */
  ofStore?: { description: string; startDate: string; endDate: string }
}

type Row = [
  count: number,
  change: Omit<PendingPriceChange, 'id' | 'upc' | 'retailGroup'> & { group?: string },
]

const priceChange = { exception: 'PRICE_CHANGE', workType: 'PC', screenActionCode: 'PRT' }
const clearance = { ...priceChange, exception: 'CLEARANCE_PC', group: '3' }
const review = { exception: 'CLEARANCE_RVW', workType: 'JE', screenActionCode: 'JCNT', group: '3' }

/** By department: the number of its next items that change, and the change. */
const departments: Record<string, Row[]> = {
  '92': [
    [1, { ...priceChange, screenActionCode: 'PICNT', countReason: 'PRICE_CHANGE_PICOUNT_RULE6' }],
    [
      1,
      {
        ...priceChange,
        screenActionCode: 'KCNT',
        countReason: 'PriceChangeOptionalCount',
        exception: 'COUNT_REQUEST',
      },
    ],
    [3, { ...priceChange, isLate: true }],
    [4, priceChange],
    [
      2,
      {
        exception: 'LABEL_CHANGE',
        workType: 'LC',
        screenActionCode: 'PRT',
        labelReason: 'UNIT OF MEASUREMENT',
      },
    ],
    [
      1,
      {
        exception: 'LABEL_CHANGE',
        workType: 'LC',
        screenActionCode: 'PRT',
        labelReason: 'HAZARDOUS WASTE',
        labelRequired: 'true',
      },
    ],
    [2, { ...priceChange, group: '2' }],
  ],
  '4': [
    [1, { ...priceChange, screenActionCode: 'SCNT', countReason: 'PRICE_CHANGE_COUNT_RULE0' }],
    [1, { ...priceChange, screenActionCode: 'CNT', countReason: 'PRICE_CHANGE_COUNT_RULE1' }],
  ],
  '5': [
    [1, { ...priceChange, screenActionCode: 'PICNT', countReason: 'PRICE_CHANGE_PICOUNT_RULE9' }],
    [2, priceChange],
  ],
  '13': [[3, priceChange]],
  '66': [
    [2, { ...priceChange, workType: 'ME', group: '3' }],
    [1, clearance],
    [1, { ...clearance, screenActionCode: 'PICNT', countReason: 'PRICE_CHANGE_PICOUNT_RULEA11' }],
    [1, review],
  ],
}

export function newPendingPriceChanges(items: Item[]): PendingPriceChange[] {
  return Object.entries(departments).flatMap(([department, rows]) => {
    const ofDepartment = items.filter(({ acctDeptNbr }) => acctDeptNbr === department)
    const changes = rows.flatMap(([count, change]) => Array.from({ length: count }, () => change))
    return changes.map(({ group = '1', ...change }, place) => {
      const { upc, retail } = ofDepartment[place]!
      return {
        id: `${department.padStart(3, '7')}${place}`,
        upc,
        retailGroup: group,
        newRetail: newRetail(retail, change),
        ...change,
      }
    })
  })
}

function newRetail(retail: number, { exception, workType }: Row[1]) {
  if (workType === 'LC' || workType === 'JE') return
  return Math.round(retail * (exception === 'CLEARANCE_PC' ? 50 : 110)) / 100
}
