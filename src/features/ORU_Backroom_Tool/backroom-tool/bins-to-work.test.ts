/*
 * Drives the lists of bins to cap through the screens themselves, against a simulated back end.
 * `fill` sets up the store, the tests tap and read as an associate would, and some then check the
 * requests that were sent. Capping is simulated by changing the stored bins while another screen
 * is in front, so coming back has to show the new state.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { screens } from '@/core/screens/screens'
import { rememberInventory } from '@/shared/annual-inventory'
import {
  answer,
  backEnd,
  enterStore,
  front,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { BackroomToolDeptsController } from './backroom-tool-depts.controller'

/** Leaves the store three bins, with dry goods, dairy and frozen food. Each gets the given reasons to be capped. */
function fill(...reasons: number[][]) {
  // These are positions in the store's bins as `enterStore` leaves them, so a change to their
  // order there breaks the tests here.
  const places = [0, 3, 6]
  backEnd.store.bins = places.map((place) => backEnd.store.bins[place]!)
  backEnd.store.bins.forEach((bin, place) => {
    bin.capReasons = reasons[place]
    for (const item of bin.items) item.pickQuantity = 0
  })
  // These are the stored objects themselves, so a test that changes one changes what the back end
  // answers. Bins without an argument have no reasons at all.
  return backEnd.store.bins
}

const departments = () => {
  const { rows } = front<typeof BackroomToolDeptsController>('backroomToolDepts')
  return rows.map(({ desc, counts }) => [desc, ...counts.map((count) => Number(count ?? 0))])
}

/**
 * Empties the reasons of the first bin that still has some. If none has, `Object.assign` throws on
 * the undefined target.
 */
const capFirst = () =>
  Object.assign(
    backEnd.store.bins.find(({ capReasons }) => capReasons?.length)!,
    { capReasons: [] },
  )

beforeEach(() => enterStore())

test('the department filter narrows the list, and its departments open as one list of bins', async () => {
  const [, dairy, frozen] = fill([12], [9], [4])
  // Picks are counted by item, not by unit: two dairy items of 6 each give 2, and one frozen item
  // gives 1, hence 3 for all departments. All three bins have a reason, hence 3 to cap.
  for (const item of dairy!.items.slice(0, 2)) item.pickQuantity = 6
  frozen!.items[0]!.pickQuantity = 1
  await open('backroomToolStart')
  await tap('CAP/Picks')
  await reads('Select a department')
  expect(departments()).toEqual([
    ['All Departments', 3, 3],
    ['1 Dairy', 1, 2],
    ['5 Frozen', 1, 1],
    ['92 Dry Goods', 1, 0],
  ])

  await tap('FILTER')
  await tap('1 Dairy')
  await tap('5 Frozen')
  await tap('Set Filter')
  await vi.waitFor(() =>
    expect(departments()).toEqual([
      ['Filtered Departments', 2, 3],
      ['1 Dairy', 1, 2],
      ['5 Frozen', 1, 1],
    ]),
  )
  // The label runs into its two counts: 2 bins to cap (1 + 1) and 3 picks (2 + 1).
  await tap('Filtered Departments23')
  await reads(/Dept 1, 5 ?Picks/)
  const [asked] = backEnd.sent('deptPickAuditBinSummary')
  expect(asked!.body).toMatch(/allDepts>false<.*deptNbr>1<.*deptNbr>5</)
  await reads(/001\/001\/004 ?Case - Backroom ?CAP - Daily CAP ?Pick ?2 .*001\/002\/003/)
  // The dry goods bin lies outside the filter and must not show up.
  expect(textInSight()).not.toContain('001/001/001')
})

test('a bin shows why it must be capped, and leaves the list afterwards; an empty list leads back', async () => {
  // Only the first bin gets reasons, which is why the row below reads `All Departments10`: 1 to
  // cap and 0 picks.
  fill([7, 4, 12, 13])
  await open('backroomToolDepts')
  await tap('All Departments10')
  await reads('All Depts')
  await reads(/CAP - Price Changes, Section Work, Audit(?!,)/)
  expect(textInSight()).not.toMatch(/Audit ?Pick ?\d/)
  await tap('001/001/001Case - BackroomCAP - Price Changes, Section Work, Audit')
  expect(told()).toBe('Please scan bin label to CAP')

  await open('languages')
  capFirst()
  await screens.back()
  await opened('backroomToolDepts')
  expect(told()).toBe('These bins have already been worked')
})

describe('bins to cap before section work', () => {
  test.each([
    ['a department', { deptNbr: '92' }, 'getDeptBinAuditSummary', /deptNbr>92<.*auditType>4<.*auditType>7</],
    [
      'a section',
      { zone: 'A', aisle: '92', section: '1' },
      'getALBinAuditListForSectionWork',
      /zone>A<.*aisle>92<.*section>1</,
    ],
  ])('section work in %s lists its uncapped bins', async (_, params, operation, request) => {
    const [first] = fill([4])
    // With the bin in the cache, the first opening must send no request. The list is asked for
    // only after leaving and coming back.
    appCache().add('bins', [{ ...first, SGLN: first!.sgln }])
    await open('backroomToolSwBins', { backState: 'sectionWork', ...params })
    await reads(/CAP the following bins .*001\/001\/001/)
    expect(backEnd.requests).toHaveLength(0)

    await open('languages')
    await screens.back()
    await reads('001/001/001')
    expect(backEnd.sent(operation)[0]!.body).toMatch(request)

    // After the last bin is capped, the list makes way for the sales floor tool. Going back from
    // there must reach the landing page, not the finished list.
    await open('languages')
    capFirst()
    await screens.back()
    await opened('main-sales-floor-tool')
    await screens.back()
    await opened('landingPage')
  })

  test('deleting a precounted bin asks first, and deletes the precount too', async () => {
    const [first] = fill([4])
    rememberInventory({ isStoreInAnnualInventory: true, isAnnualInventoryPrecountEnabled: true, id: '7' })
    backEnd.store.audits = [{ id: '7', status: 'INITIAL' }]
    backEnd.store.precounts = [first!.sgln]
    await open('backroomToolSwBins', { deptNbr: '92' })
    await reads('001/001/001')
    await tap('More', document.querySelector('.bin')!)
    await tap('Delete Bin')
    expect(await answer('DELETE')).toBe('Precounted Bin')
    await opened('landingPage')
    // One of three bins is gone, and its precount with it.
    expect([backEnd.store.bins.length, backEnd.store.precounts]).toEqual([2, []])
  })
})
