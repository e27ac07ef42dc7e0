/*
 * Checks the cards, the header and the graphs of an item by mounting them and reading the
 * resulting page. The tests change a property or broadcast an event, wait with `nextTick` until
 * Vue has updated the page, and then read it again. `alertsOf` is also tested directly, without a
 * card, for choices that depend on a few indicators.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import OruBarGraph from '@/kit/graphs/oru-bar-graph.vue'
import OruDonutGraph from '@/kit/graphs/oru-donut-graph.vue'
import OruScatterPlot from '@/kit/graphs/oru-scatter-plot.vue'
import { show, texts } from '@/tests/test-kit'
import InfoCard from './info-card/info-card.vue'
import { alertsOf, type ItemIndicators } from './item-alerts-card/alerts'
import OruItemAlertsCard from './item-alerts-card/oru-item-alerts-card.vue'
import OruItemInfoHeader from './item-info-header/oru-item-info-header.vue'

/**
 * Queries the page anew at each call, so the helpers built on it see the state after the latest
 * update. The spread makes a real array, which has `map` and `filter`.
 */
const all = (selector: string) => [...document.querySelectorAll(selector)]

// `appScope` is shared by the tests, so a known value is set before each of them.
beforeEach(() => {
  appScope.international = false
})

test('the alerts of an item have a fixed order', async () => {
  // The indicators stand in the reverse order of the expected rows, so the order on the card can't
  // come from the input. With both `isEOS` and `isEOL` set, the text for `isEOS` wins. The last
  // row, 'View Details', is not an alert from `alertsOf`.
  const everything: ItemIndicators = {
    isEOS: true,
    isEOL: true,
    isReplenishmentOut: 'true',
    isOnPromotion: 'true',
    isWicEligible: 'true',
    isHazmat: 'true',
    isOnRollback: 'true',
    isOnClearance: 'true',
    isClearanceHOInitiated: 'true',
    clearanceLevel: 3,
    isNonSellable: 'true',
    hasEASTag: 'true',
    isOnFeature: 'true',
    isRecalled: 'true',
    pendingSalesFloorCountQty: 0,
    pendingPickQty: 12,
  }
  await show(OruItemAlertsCard, { indicators: everything })
  expect(texts('.alerts .row')).toEqual([
    'Item has pending picks (12)',
    'Pending Sales Floor Count (0)',
    'Set item on cart to be taken to claims.',
    'Item is on feature',
    'Item may have an EAS tag',
    'Item is non-sellable and should be moved to claims',
    'Item is on follow-up clearance',
    'Item is on rollback',
    'Item contains a hazardous material',
    'Item is on WIC',
    'Item is on promotion',
    'Supply Out',
    'Item Discontinued - Sell through at modular home',
    'View Details',
  ])
})

// The first case has values that are present but raise nothing. The second has a level without
// `isClearanceHOInitiated`, so level 3 is ignored.
test.each<[ItemIndicators, string[]]>([
  [{ pendingSalesFloorCountQty: -1, pendingPickQty: 0, isOnFeature: 'false' }, []],
  [{ isOnClearance: 'true', clearanceLevel: 3 }, ['salesFlrToolPrdOnClearance']],
  [
    { isOnClearance: 'true', isClearanceHOInitiated: 'true', clearanceLevel: 1 },
    ['salesFlrToolPrdOnFirstClearance'],
  ],
  [
    { isOnClearance: 'true', isClearanceHOInitiated: 'true', clearanceLevel: 'final' },
    ['salesFlrToolPrdOnFinalClearance'],
  ],
  [{ isEOS: false, isEOL: true }, ['salesFlrToolEOL']],
])('%j leads to the alerts %j', (indicators, keys) => {
  expect(alertsOf(indicators).map(({ desc }) => desc)).toEqual(keys)
})

test('only picks and counts of the same item change its alerts, and new alerts come last', async () => {
  const listed = () => texts('.alerts .row > .grow')
  await show(OruItemAlertsCard, { indicators: { isOnFeature: 'true' }, itemNbr: '7' })
  // The card shows item 7, so a pick for item 8 must leave it alone, and so must the count that
  // follows.
  broadcast('refreshPickData', 5, '8')
  broadcast('salesFloorQtyUpdated', 3, true, 2, '1', '7')
  await nextTick()
  expect(listed()).toEqual(['Item is on feature'])

  // Events without an item number count for the card too. A repeated event replaces the earlier
  // quantity instead of adding a row: 5 picks become 6.
  broadcast('refreshPickData', 5, '7')
  broadcast('salesFloorQtyUpdated', 2.5)
  broadcast('refreshPickData', 6)
  broadcast('salesFloorQtyUpdated', 1.257, true)
  await nextTick()
  expect(listed()).toEqual([
    'Item is on feature',
    'Item has pending picks (6)',
    'Pending Sales Floor Count (1.26)',
  ])

  // A refresh replaces the whole set of indicators, so the rows for picks and the count disappear
  // along with the old flag.
  broadcast('refreshAlertsData', { isHazmat: 'true' }, '7')
  await nextTick()
  expect(listed()).toEqual(['Item contains a hazardous material'])
})

test('the popover with an item’s margin closes when the item changes', async () => {
  const header = await show(OruItemInfoHeader, { oruItemInfo: { description: 'Oats', upc: 7 }, margin: {} })
  all('button')[0]!.dispatchEvent(new Event('click'))
  expect(layers).toHaveLength(1)
  // Without an item, the margin in the open popover would belong to nothing on the screen, so its
  // layer has to go.
  header.oruItemInfo = undefined
  await nextTick()
  expect(layers).toHaveLength(0)
})

test('a card tells when an order would arrive, why none is possible, and that the supply is out', async () => {
  const card = await show(InfoCard, {
    title: 'Replenishment',
    replenishmentContext: { isOrderable: true },
  })
  const told = () => texts('.info-card p')
  // An item that can be ordered, but has no delivery date, gives the card nothing to tell.
  expect(told()).toEqual([])

  card.replenishmentContext = { isOrderable: true, nextDeliveryDate: 'Mon, Jan 04, 2027' }
  await nextTick()
  expect(told()).toEqual(['If ordered today, estimated arrival is Mon, Jan 04, 2027'])

  // The details of the outage take the place of the arrival date, although the replenishment
  // context still has one.
  card.replenishmentOutDetails = { isOut: true, outsDesc: 'Supply Out', getWellDate: '01/20/2027' }
  await nextTick()
  expect(told()).toEqual(['This item is a Supply Out', 'Estimated availability is 01/20/2027'])

  // The memo is present from here on, but stays hidden behind the card's button until it is
  // clicked below.
  card.replenishmentContext = { isOrderable: false, reasonForNonOrderable: 'Permission denied.' }
  card.replenishmentOutDetails = { isOut: false, replenishmentMemo: 'Back in May' }
  await nextTick()
  expect(told()).toEqual(['Permission denied.'])

  // An error message displaces the reason why no order is possible. The memo can still be opened
  // beneath it.
  card.errorMsg = 'Not today'
  await nextTick()
  expect(told()).toEqual(['Not today'])
  all('.info-card button')[0]!.dispatchEvent(new Event('click'))
  await nextTick()
  expect(told()).toEqual(['Not today', 'Back in May'])
})

/**
 * Sizes are given as numbers and as strings on purpose of coverage, and 'none' counts as no
 * margin. The plot area is thus 100 - 20 = 80 wide and 80 - 20 = 60 high.
 */
const plot = { width: '100', height: 80, marginLeft: 20, marginBottom: '20', marginTop: 'none' }

test('a quarter of the bar chart stays free at the top; without sales or data, only the axes show', async () => {
  const chart = await show(OruBarGraph, {
    ...plot,
    axisXAttrib: 'day',
    axisYAttrib: 'sold',
    data: [
      { day: '3/6', sold: 8 },
      { day: '3/7', sold: -2 },
    ],
  })
  const heights = () => all('rect').map((bar) => Math.round(Number(bar.getAttribute('height'))))
  // The scale ends a quarter above the largest value, at 8 × 1.25 = 10, so the bar is 8 / 10 × 60
  // = 48 high. A negative value gets height 0, but keeps its label.
  expect(heights()).toEqual([48, 0])
  expect(texts('.value')).toEqual(['8', '-2'])

  for (const data of [[{ day: '3/6', sold: 0 }], []]) {
    chart.data = data
    await nextTick()
    // Dropping the zeros lets the same check cover bars without height and no bars at all.
    expect(heights().filter(Boolean)).toEqual([])
    expect(all('.plot > path')).toHaveLength(1)
  }
})

test('each slice of a ring has its share, and a negative value has none', async () => {
  const ring = await show(OruDonutGraph, { width: 95, height: 95, data: [7, 5], colors: ['red', 'blue'] })
  const colors = () => all('path').map((slice) => (slice as SVGPathElement).style.fill)
  const drawn = () => all('path').map((slice) => slice.getAttribute('d'))
  const before = drawn()
  expect(colors()).toEqual(['red', 'blue'])
  ring.data = undefined
  await nextTick()
  // Missing data leaves the earlier slices as they were instead of emptying the ring.
  expect(drawn()).toEqual(before)
  ring.data = [12, -5]
  await nextTick()
  const whole = drawn()[0]
  ring.data = [12]
  await nextTick()
  // The slice for 12 has the same path with and without the -5 beside it, so a negative value
  // doesn't reduce the total either.
  expect(drawn()).toEqual([whole])
})

test('dots are placed by date and time of day', async () => {
  const chart = await show(OruScatterPlot, {
    ...plot,
    data: [{ color: 'red', date: '2024-03-05', time: '12:00:00', qty: 1 }],
  })
  const [dot] = all('circle')
  // Positions are relative to the plot area. A single date lies in the middle of the width, 80 / 2
  // = 40, and noon in the middle of the height, 60 / 2 = 30.
  expect([dot!.getAttribute('cx'), dot!.getAttribute('cy')]).toEqual(['40', '30'])
  expect(texts('.value')).toEqual(['3/5'])
  chart.data = []
  await nextTick()
  expect(all('circle')).toEqual([])
  expect(all('.plot > path')).toHaveLength(1)
})
