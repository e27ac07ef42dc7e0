/*
 * Checks how the adapter turns replies into summed counts, audited items and category names. The
 * replies vary in shape on purpose: a single object where a list is possible, absent parts, and
 * keys that aren't numbers. The adapter has to give a usable result for each of them without
 * throwing.
 */
import { expect, test } from 'vitest'
import { OverstockAuditAdapter } from './overstockAudit-adapter.service'

const { processAuditResultSummary, adaptGetDetailOverstockAuditResult, adaptGetModlrCatgByModlrDept } =
  OverstockAuditAdapter

/**
 * Builds one result line with its numbers as text, because the adapter parses them. A line without
 * a category stands for a summary by department only.
 */
const line = (
  dept: string,
  category: string | undefined,
  scanned: number,
  counts: Record<number, number>,
) => ({
  modlrDeptNbr: dept,
  modlrCatgNbr: category,
  ovrstkAudtSumry: {
    totalItemsScanned: String(scanned),
    auditCount: Object.entries(counts).map(([code, count]) => ({ code, count: String(count) })),
  },
})

test('results add up by category, by department and in total', () => {
  const ovrstkResultList = [
    line('3', '21', 4, { 4: 1, 6: 2 }),
    line('9', '2', 6, { 4: 3, 5: 1 }),
    line('9', '5', 2, { 5: 1, 6: 1 }),
    line('7', '1', 4, { 3: 4 }),
    line('9', '7', 1, { 3: 1 }),
  ]
  // The same lines in both orders must give the same sums, whichever line creates a department
  // first.
  for (const lines of [ovrstkResultList, [...ovrstkResultList].reverse()]) {
    const { summary, departments } = processAuditResultSummary({ ovrstkResultList: lines })
    // Scanned items include those with code 3: 4 + 6 + 2 + 4 + 1 = 17. Audited items leave them
    // out: 3 + 4 + 2 = 9.
    expect(summary).toEqual({
      totalItemsScanned: 17,
      totalItemsAudited: 9,
      resultAuditCounts: { 4: 4, 5: 2, 6: 3 },
    })
    // Department 7 has only code 3, so it is left out, though its 4 items stay in the total.
    expect(Object.keys(departments)).toEqual(['3', '9'])
    expect(departments[9]).toMatchObject({
      totalItemsScanned: 9,
      totalItemsAudited: 6,
      resultAuditCounts: { 4: 3, 5: 2, 6: 1 },
      categories: { 2: { totalItemsScanned: 6, totalItemsAudited: 4 }, 5: { totalItemsAudited: 2 } },
    })
    // Category 7 is left out for the same reason, yet its one scanned item is part of the
    // department's 9.
    expect(Object.keys(departments[9]!.categories)).toEqual(['2', '5'])
  }
  const single = line('2', undefined, 2, { 4: 2 })
  expect(processAuditResultSummary({ resultList: single }).summary.totalItemsAudited).toBe(2)
  expect(processAuditResultSummary({}).departments).toEqual({})
})

test('a line without valid numbers is skipped and does no harm', () => {
  const resultList = [
    line('__proto__', '1', 9, { 4: 1 }),
    line('9', '__proto__', 9, { 4: 1 }),
    line('9', '1', 2, { 4: 1 }),
  ]
  const { summary, departments } = processAuditResultSummary({ resultList })
  expect([summary.totalItemsScanned, Object.keys(departments)]).toEqual([2, ['9']])
  // Fails if a sum was written to the prototype that all plain objects share.
  expect({}).not.toHaveProperty('totalItemsScanned')
})

test('an item has one result, and is shown as "fit" if it was not judged', () => {
  // The first item has a single object instead of a list. The second has two entries, of which the
  // first decides, so code 6 wins over 5.
  const itemList = [
    { item: { upc: '1' }, codeCounts: { code: '3', count: '1' } },
    {
      item: { upc: '2' },
      codeCounts: [
        { code: '6', count: '1' },
        { code: '5', count: '2' },
      ],
    },
  ]
  const items = adaptGetDetailOverstockAuditResult({ detailAuditResults: [{ itemList }, {}] })
  expect(items.map(({ upc, codeCounts }) => [upc, codeCounts.code])).toEqual([
    ['1', 4],
    ['2', 6],
  ])
})

// The second case has a single entry and a status object beside it. The status is skipped because
// "true" is not a category number.
test.each([
  [{ list: [{ dept: '9', category: '2', name: 'Tea' }] }, { 9: { 2: { desc: 'Tea', numAndDesc: '2 Tea' } } }],
  [
    { list: { a: '9', b: '2', c: 'Tea' }, error: { code: '0', success: 'true' } },
    { 9: { 2: expect.anything() } },
  ],
  [{ list: { dept: { nbr: '9' }, categories: [] } }, {}],
  ['Tea', {}],
  [undefined, {}],
])('the reply %j gives these category names', (reply, names) => {
  expect(adaptGetModlrCatgByModlrDept({ reply: reply as object })).toEqual(names)
})
