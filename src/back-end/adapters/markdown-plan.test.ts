/*
 * Checks the steps that `readMarkdownPlan` makes of a plan, and the fiscal weeks behind their
 * labels. The clock is set to a Wednesday in week 42, because highlighting depends on the current
 * week, and English is loaded first, because the expected lines contain its texts. `gate` builds
 * an approved gate, and `read` writes each step as one line, with "!" after the week of a
 * highlighted step.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { weekNumber, weekStart } from '@/core/formats/fiscal-week'
import { useLanguage } from '@/core/text'
import { readMarkdownPlan, type SentMarkdownPlan } from './markdown-plan'

beforeAll(async () => {
  await useLanguage('en')
  vi.useFakeTimers({ now: new Date(2017, 10, 15, 12) })
})
afterAll(() => void vi.useRealTimers())

test('weeks run from Saturday to Friday, and a fiscal year into the next January', () => {
  // Neighbouring dates lie on both sides of the change from Friday to Saturday. Week 49 spans the
  // turn of the calendar year, and a fiscal year can have 53 weeks, as the one that ends on
  // 2020-01-31.
  const weeks = {
    '2017-02-03': 1,
    '2017-02-04': 2,
    '2017-11-17': 42,
    '2017-11-18': 43,
    '2017-12-30': 49,
    '2018-01-05': 49,
    '2018-01-26': 52,
    '2018-01-27': 1,
    '2020-01-31': 53,
    '2020-02-01': 1,
  }
  for (const [date, week] of Object.entries(weeks)) expect([date, weekNumber(date)]).toEqual([date, week])
  expect(['2017-11-11', '2017-11-17'].map((day) => weekStart(day).format('MM-DD'))).toEqual([
    '11-11',
    '11-11',
  ])
})

const gate = (pricingValue: number, more = {}) => ({
  gateStatus: 'APPROVED',
  effectiveDt: '2017-11-17',
  pricingType: 'PERCENT OFF',
  pricingValue,
  ...more,
})

/**
 * The current price is 9.99 in each test. A step without a percentage leaves a space at the end of
 * its line.
 */
const read = (plan: SentMarkdownPlan) =>
  readMarkdownPlan(plan, 9.99).map(
    ({ week, isHighlighted, eventDescription, markdownPercent = '' }) =>
      `${week}${isHighlighted ? '!' : ''} ${eventDescription} ${markdownPercent}`,
  )

test('an open step is shown only after a decided one, an expired step never', () => {
  // The first open gate is dropped because no step precedes it, the second follows the executed
  // one. Numbers count shown steps, so the second gate becomes the 1st markdown.
  const statuses = ['OPEN', 'executed', 'OPEN', 'EXPIRED', null]
  const gateDetails = statuses.map((gateStatus) => gate(10, { gateStatus }))
  expect(read({ gateDetails, strategyType: 'X' })).toEqual([
    'WK42! 1st Markdown -10%',
    'WK42! 2nd Markdown -10%',
  ])
  expect(read({ gateDetails: null, outOfStockDate: null })).toEqual([])
  // Without a strategy, the plan doesn't say whether its percentages add up.
  expect(() => read({ gateDetails: [gate(10)] })).toThrow()
})

test('steps are sorted by date, and highlighted up to this week', () => {
  // Numbers are given before sorting: the gate sent first stays the 1st markdown though it is
  // listed second. Its date, a Saturday, already belongs to week 43.
  const gateDetails = [gate(10, { effectiveDt: '2017-11-18' }), gate(20)]
  expect(read({ gateDetails, strategyType: 'X', outOfStockDate: '2017-12-30' })).toEqual([
    'WK42! 2nd Markdown -20%',
    'WK43 1st Markdown -10%',
    'WK49 Move to clearance location ',
  ])
})

// Amounts are summed and compared with the first price before any markdown, 2 + 8 = 10: 2, 4 and
// 5.5 off make 20, 40 and 55 percent. For prices, 7.99 of 9.99 is 79.98 percent, cut to 79, which
// leaves 21 off.
test.each<[string, SentMarkdownPlan, string[]]>([
  [
    'percentages that add up',
    { strategyType: 'Weeks of supply', gateDetails: [gate(10), gate(10), gate(15)] },
    ['-10%', '-20%', '-35%'],
  ],
  [
    'percentages that do not',
    { strategyType: 'END OF SEASON', gateDetails: [gate(10), gate(10), gate(15)] },
    ['-10%', '-10%', '-15%'],
  ],
  [
    'amounts',
    {
      gateDetails: [gate(2, { mdRetail: '8.00' }), gate(2), gate(1.5)].map((one) => ({
        ...one,
        pricingType: 'DOLLAR OFF',
      })),
    },
    ['-20%', '-40%', '-55%'],
  ],
  [
    'an amount off a price that was not sent',
    { gateDetails: [gate(2, { pricingType: 'DOLLAR OFF' })] },
    ['1st Markdown '],
  ],
  [
    'prices',
    { gateDetails: [7.99, 0.03, 5].map((price) => gate(price, { pricingType: 'Price point' })) },
    ['1st Markdown -21%', 'Move remaining to claims ', '3rd Markdown -50%'],
  ],
])('%s', (_, plan, expected) => {
  // Only the end of each line is compared, so a case can leave out the week.
  expect(read(plan)).toEqual(expected.map((end) => expect.stringMatching(new RegExp(`${end}$`))))
})
