/*
 * Runs both screens against a simulated back end, from the department list through the filter to
 * the items, including failures and cancelled requests. Each test starts in a store with 5, 30 and
 * 1 outs in three departments, so that only department 92 exceeds the first page of 20.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import { answer, backEnd, enterStore, open, opened, reads, tap, textInSight, told } from '@/tests/test-kit'

/**
 * Fills the store with copies of its first item, as many per department as given. The UPC joins
 * department and position: item 30 of 92 becomes 00000009230. The first item of a department has
 * no end date, the others do.
 */
const place = (outs: Record<string, number>) => {
  const [item] = backEnd.store.items
  backEnd.store.items = Object.entries(outs).flatMap(([acctDeptNbr, count]) =>
    Array.from({ length: count }, (_, i) => ({
      ...item!,
      acctDeptNbr,
      upc: `${acctDeptNbr}${i + 1}`.padStart(11, '0'),
      description: `Item ${i + 1} of ${acctDeptNbr}`,
      supplyOut: { reason: 'Flood', until: i ? '2027-02-03T00:00:00Z' : undefined },
    })),
  )
}

/**
 * Lists the department choice, the departments and the limit of each request for items. The
 * pattern fits XML bodies only; the personal device sends JSON, so its test parses the body
 * itself.
 */
const asked = () =>
  backEnd
    .sent('getLongTermOutsDetails')
    .map(({ body }) =>
      [...body.matchAll(/(?:allDepts|deptNbr|maxRecords)>(\w+)</g)].map(([, value]) => value),
    )

/** Scrolls to the end of the list. */
const scroll = () => [...document.querySelectorAll('.scroll')].pop()!.dispatchEvent(new Event('scroll'))

beforeEach(async () => {
  await enterStore()
  place({ 5: 5, 92: 30, 777: 1 })
})

test('a department opens its items, of which the first 20 show at once', async () => {
  await open('longTermOutsDepts')
  // 36 is the sum of 5, 30 and 1.
  await reads(/Outs ?All Departments ?36 ?5 Frozen ?5 ?92 Dry Goods ?30 ?777 ?1/)
  await tap(/^92/)
  await opened('longTermOutsMain', { deptNbr: '92', numOuts: '30' })
  await reads(/Item 1 of 92.*Est\. Avail\. N\/A.*Item 2 of 92.*Est\. Avail\. 02\/03\/2027.*Item 20 of 92/)
  // The second request, with limit 0, follows because 30 outs are more than a page.
  await vi.waitFor(() =>
    expect(asked()).toEqual([
      ['false', '92', '20'],
      ['false', '92', '0'],
    ]),
  )
  // The further items stay hidden until the list is scrolled, even if they have arrived.
  expect(textInSight()).not.toContain('Item 21')
  scroll()
  await reads(/Item 20 of 92.*Item 21 of 92.*Item 30 of 92/)
  await tap(/00000009230/)
  await opened('item-lookup', { upc: '9230' })
})

test('the filtered departments open as one list, on a personal device too', async () => {
  await enterStore({ device: 'personal' })
  place({ 5: 5, 92: 30, 777: 1 })
  await open('longTermOutsDepts')
  await tap(/FILTER/)
  await opened('deptsFilter')
  await tap(/5 Frozen/)
  await tap(/92 Dry Goods/)
  await tap(/set filter/i)
  await reads(/Filtered Departments ?35 ?5 Frozen ?5 ?92 Dry Goods ?30/)
  // The row stands for "5,92", which has to reach the back end as two separate departments.
  await tap(/^Filtered/)
  await reads('Item 1 of 5')
  const { body } = backEnd.sent('getLongTermOutsDetails')[0]!
  expect(JSON.parse(body).getLongTermOutsDetails).toMatchObject({
    allDepts: false,
    deptNbrList: { deptNbr: ['5', '92'] },
    maxRecords: 20,
  })
})

test('if the filter hides everything, the message names the filtered departments', async () => {
  // Neither department has outs, while others do, so the filter alone hides the rows.
  $kvFilter.setSelection(['1', '7'])
  await open('longTermOutsDepts')
  await reads('No Supply Outs in the filtered departments: 1, 7')
})

test('a failure or an empty list shows a message and leads back', async () => {
  await open('landingPage')
  // Spoils one request only, so the list loads normally when it is opened again below.
  backEnd.spoilNext({ status: 500 }, 'getLongTermOutsByDeptSummary')
  await open('longTermOutsDepts')
  await reads('An error occurred while getting the list of departments')
  await answer('OK')
  await opened('landingPage')

  await open('longTermOutsDepts')
  await reads('5 Frozen')
  // Emptied after the list was shown: the row can still be tapped, but its items are gone.
  place({})
  await tap(/^5 Frozen/)
  await vi.waitFor(() => expect(told()).toBe('No Supply Outs for this department'))
  await opened('longTermOutsDepts')
  await reads(/No Supply Outs *$/)
  expect(asked()).toHaveLength(1)

  // A successful reply without items must lead to the same message.
  const empty = '<e><Body><getLongTermOutsDetailsResponse/></Body></e>'
  backEnd.spoilNext({ body: empty }, 'getLongTermOutsDetails')
  await open('longTermOutsMain', { deptNbr: '5', numOuts: '5' })
  await reads(/^ ?No Supply Outs for this department/)
})

test('leaving cancels the loading of further items; if it fails, the end of the list offers another try', async () => {
  await open('longTermOutsDepts')
  // The two settings apply in turn: the first page still arrives, while the request for the rest
  // stays unanswered and is pending when the screen is left.
  backEnd.spoilNext(Promise.resolve(), 'getLongTermOutsDetails')
  backEnd.spoilNext('silence', 'getLongTermOutsDetails')
  await tap(/^92/)
  await reads('Item 20 of 92')
  await vi.waitFor(() => expect(asked()).toHaveLength(2))
  await screens.back()
  await reads(/All Departments/)
  // The cancelled request must not leave its error message behind.
  expect(textInSight()).not.toContain('remaining records')

  backEnd.spoilNext(Promise.resolve(), 'getLongTermOutsDetails')
  backEnd.spoilNext({ status: 500 }, 'getLongTermOutsDetails')
  await tap(/^92/)
  await reads(/Item 20 of 92.*An error occurred while retrieving the remaining records ?Try Again/)
  // Holds the reply back until `arrive` is called, so that the loading state can be seen.
  const arrive = backEnd.hold('getLongTermOutsDetails')
  await tap('Try Again')
  await reads(/Item 20 of 92.*Loading/)
  arrive()
  await vi.waitFor(() => expect(textInSight()).not.toContain('Loading'))
  scroll()
  await reads('Item 30 of 92')
})
