/*
 * Drives the screens that report the progress of an inventory audit against a simulated back end,
 * and checks the text they show, the state they lead to and the requests they send. A test queues
 * a back-end answer first and then opens a state or taps something, because that step sends the
 * request which uses the answer up. Where nothing is queued, the simulated store answers by
 * itself. Two tests skip the screens and call the functions for the states of a tag directly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, enterStore, open, opened, reads, tap, textInSight, told } from '@/tests/test-kit'
import type { TagStatus } from '../../../services/progress.operations'
import {
  countStates,
  hasDetails,
  recountsOf,
  recountStates,
} from '../../widgets/inv-audit-status-tag/tag-states'

const say = (body: object) => backEnd.spoilNext({ body: JSON.stringify(body) })

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INPROGRESS' }], user: { domain: 'HO' } })
  appCache().add('invAuditId', 'A2')
})

// A value over 100 is shown as it came: 120 reads 120%. The service figure travels to the zones as
// a parameter, and arrives there as the text '37.5' although it was sent as a number.
test('the completion shows the service’s figures, and leads to the zones', async () => {
  say({ inventoryStatus: { serviceStatus: 37.5, recountStatus: 120 } })
  await open('annualAuditMAPM', { view: 'inventoryStatus', state: 'ANNUAL' })
  await reads(/37\.5%Service Count.*120%Recounts/)
  await tap('View Zones')
  await opened('annualAuditInventoryStatusZone', { percentage: '37.5', state: 'ANNUAL' })
  await reads(/Show: ?All Zones ?37\.5% +Complete/)
})

// Both 'n/a' and a missing value must leave nothing between the heading and "Service Count", while
// '5' and 5 both read 5%.
test.each([{ serviceStatus: 'n/a', recountStatus: '5' }, { recountStatus: 5 }])(
  'an unknown figure is left out: %j',
  async (inventoryStatus) => {
    say({ inventoryStatus })
    await open('annualAuditMAPM', { view: 'inventoryStatus', state: 'ANNUAL' })
    await reads(/Completion Status ?Service Count ?5%Recounts/)
  },
)

// The last column is the number of error beeps, which only the screen of counted tags gives. The
// spy has to be in place before the state opens, since the failing request is part of opening.
test.each([
  ['annualAuditMAPM', 'An error occurred while trying to get the Inventory Audit Status', 0],
  ['annualAuditCounterSummary', 'There was an issue getting the users.', 0],
  ['annualAuditTagsCounted', "Couldn't get Counter Summary Information. Try again later.", 1],
] as const)('if %s can’t be loaded, OK leads back', async (state, said, beeps) => {
  const beep = vi.spyOn($audio, 'error')
  backEnd.spoilNext({ status: 500 })
  await open(state, { counter: { counterId: 12, errorIndicator: 'Y', errorValue: 5.9 } })
  await reads(said)
  expect(beep).toHaveBeenCalledTimes(beeps)
  await answer('OK')
  await opened('landingPage')
})

// The total of recounts is completed plus not started: zone A gives 2 + 1 = 3, where joining the
// strings would give 21. Zone B has no tagCounted, so it reads 0 of 3, and its missing recounts
// read 0 of 0.
test('totals are added up even if they arrive as strings, and a missing one counts as 0', async () => {
  const sums = { tagCounted: '4', tagCount: '4', recountCompleted: '2', recountNotStarted: '1' }
  say({
    zoneInventoryStatus: [
      { zone: 'A', zoneid: 1, ...sums },
      { zone: 'B', zoneid: 2, tagCount: 3 },
    ],
  })
  await open('annualAuditInventoryStatusZone')
  await reads(/4 of 4 ?Complete.*2 of 3 ?In Progress.*0 of 3 ?Not Started.*0 of 0 ?Not Started/)
})

test('zones can be filtered; Cancel and the back key change nothing', async () => {
  const zone = (name: string, zoneid: number, counts: number[]) => {
    const [tagCounted, tagCount, recountCompleted, recountNotStarted] = counts
    return { zone: name, zoneid, tagCounted, tagCount, recountCompleted, recountNotStarted }
  }
  say({
    zoneInventoryStatus: [
      zone('Aisle 2', 1, [0, 4, 0, 0]),
      zone('Aisle 10', 2, [5, 5, 3, 0]),
      zone('Toys', 3, [1, 2, 2, 1]),
    ],
  })
  await open('annualAuditInventoryStatusZone', { percentage: 45 })
  // Zones are ordered as text, so Aisle 10 stands before Aisle 2 although the service sent it
  // second.
  await reads(
    /Aisle 10.*5 of 5 ?Complete.*3 of 3 ?Complete.*Aisle 2.*0 of 4 ?Not Started.*0 of 0 ?Not Started.*Toys.*1 of 2 ?In Progress.*2 of 3 ?In Progress/,
  )
  // Clicks the first checkbox that contains the name, so a name must not be part of an earlier
  // one. If there is no match, the test fails here.
  const mark = (name: string) =>
    [...document.querySelectorAll<HTMLElement>('[role="checkbox"]')]
      .find(({ textContent }) => textContent!.includes(name))!
      .click()
  const cards = () => [...document.querySelectorAll('article h2')].map(({ textContent }) => textContent)

  await tap('Show: All Zones')
  mark('Toys')
  mark('Aisle 10')
  await tap('Cancel')
  // Cancel leaves the list unfiltered, although two zones were marked before it.
  expect(cards()).toHaveLength(3)
  await tap('Show: All Zones')
  screens.pressBack()
  await vi.waitFor(() => expect(cards()).toHaveLength(3))
  await tap('Show: All Zones')
  // Nothing is marked after this third opening: the marks made before Cancel are still set, and
  // are applied only now.
  await tap('Filter')
  await reads('Filtered Zones')
  expect(cards()).toEqual(['Aisle 10', 'Toys'])
  await tap('Show: Filtered Zones')
  // Marking all zones overrides the two single marks, so the three cards return.
  mark('All Zones')
  await tap('Filter')
  expect(cards()).toHaveLength(3)
})

const flags = { recountNotStarted: 0, recountInProgress: 0, recountCompleted: 0, recountNotNeeded: 0 }
// Columns: the changed fields, the expected count states, the expected recount states, and whether
// details can be opened. A deleted tag opens only if it has a recount, and one whose recount is
// not started shows no recount state. In the last row, "not needed" wins over "completed".
test.each<[Partial<TagStatus>, string, string, boolean]>([
  [{ recountNotStarted: 1 }, 'counted', 'notStartedTxt', true],
  [{ counted: 'N', recountCompleted: 1 }, 'notCounted', 'completed', false],
  [{ recountNotGenerated: 1 }, 'counted', 'notGeneratedTxt', false],
  [{}, 'counted', 'notGeneratedTxt', false],
  [{ deleted: 'Y' }, 'deleted', 'notGeneratedTxt', false],
  [{ deleted: 'Y', recountNotStarted: 1 }, 'deleted', '', true],
  [{ deleted: 'Y', recountCompleted: 1 }, 'deleted', 'completed', true],
  [
    { deleted: 'Y', voided: 'Y', recountCompleted: 1, recountNotNeeded: 1 },
    'deleted,voided',
    'notNeededTxt',
    true,
  ],
])('a tag with %j', (status, count, recount, canOpen) => {
  // The row is spread last, so it overrides both counted 'Y' and the zeros in flags.
  const tag = { tagid: 7, counted: 'Y', ...flags, ...status }
  expect([countStates(tag).join(), recountStates(tag).join(), hasDetails(tag)]).toEqual([
    count,
    recount,
    canOpen,
  ])
})

test('recounts that are not needed or not generated are not included in the total', () => {
  const names = ['Completed', 'Completed', 'NotStarted', 'InProgress', 'NotNeeded', 'NotGenerated']
  // The computed key gives each tag exactly one flag. Two completed, one not started and one in
  // progress make the total of 4.
  const tags = names.map((name, tagid) => ({ tagid, [`recount${name}`]: 1 }))
  expect(recountsOf(tags)).toEqual({ done: 2, total: 4 })
})

test('the details of a tag open over the list of tags, or a message says why they can’t be loaded', async () => {
  say({ error: { code: '999', description: 'Closed' } })
  await open('annualAuditInventoryStatusTag', { zone: 'Aisle 92', zoneid: 2 })
  await reads('Try Again')
  say({
    tagInventoryStatus: [5078, 12, 120].map((tagid) => ({ tagid, counted: 'Y', recountCompleted: 1 })),
  })
  await open('annualAuditInventoryStatusTag', { zone: 'Aisle 92', zoneid: 1 })
  await reads(/Zone: Aisle 92 ?3 of 3 Complete.*Tag +12.*Tag +120.*Tag +5078/)
  await tap('TAG DETAILS 120')
  await reads('Recount or Recount Discrepancy is currently in progress for this tag')
  await answer('OK')
  await tap('TAG DETAILS 5078')
  await opened('annualAuditEditDetails')
  await reads(/Service Counted ?Store Counted/)
  await tap(/^UPC/)
  await opened('items-in-xref')
  void screens.back()
  await opened('annualAuditEditDetails')
  await tap('Close')
  await opened('annualAuditInventoryStatusTag')
  // The text is read at once, without waiting, so the list must still be filled when it comes back
  // to the front.
  expect(textInSight()).toMatch(/Tag +5078/)
})

test('counters with errors come first, sorted by the value of their errors', async () => {
  const counter = (counterId: number, errorIndicator: string, errorValue: number) => ({
    counterId,
    errorIndicator,
    errorValue,
  })
  say({
    CounterErrorStatus: [
      counter(7, 'Y', 3.2),
      counter(9, 'N', 40),
      counter(12, 'Y', 5.9),
      counter(15, 'Y', 3.1),
    ],
  })
  await open('annualAuditCounterSummary')
  // Counter 9 has the highest value but no error, so it comes last. Among the others 3.10 is
  // expected before 3.20, so a plain descending sort would fail here.
  await reads(/12 ?\$ 5\.90 ?15 ?\$ 3\.10 ?7 ?\$ 3\.20 ?9 ?\$ 40\.00/)
  say({})
  await tap(/^15/)
  await reads('No Data Available')
  void screens.back()
  await opened('annualAuditCounterSummary')
  say({
    CounterSummary: [
      { errorValue: -0.125, errorRate: 2.3, countedValue: 12.5, skusCounted: 4, tagsCounted: 31 },
    ],
  })
  await tap(/^12/)
  // Half a cent is rounded upwards: -0.125 becomes -0.12, where toFixed would give -0.13.
  await reads(/Counting Errors ?Error Value ?\$-0\.12 ?Error Rate ?2\.30% ?Total Counted Value ?\$12\.50/)
  // Tags 0 to 28 have their own number as value, and 29 and 30 share 28.5. The highest value comes
  // first, and of the two equal ones the higher tag.
  const CounterTagErrorDetail = Array.from({ length: 31 }, (_, place) => ({
    zoneName: 'Toys',
    tagId: place,
    errorValue: place < 29 ? place : 28.5,
  }))
  say({ CounterTagErrorDetail })
  await tap(/^Tags Counted/)
  await reads(/Toys ?30 ?28\.50 ?Toys ?29 ?28\.50 ?Toys ?28 ?28\.00/)
  const [last] = backEnd.requests.slice(-1)
  // The counter tapped two screens earlier must still be the one that is asked for.
  expect(last!.url).toMatch(/counterTagErrorDetail\/12$/)
})

test('the head office sees on the start screen that there are counting errors', async () => {
  await open('startAnnualAudit')
  await vi.waitFor(() => expect(document.querySelector('[aria-label="Counting Errors"]')).toBeTruthy())
})

const PRECOUNT = 'IAF0001'
const noneFound = `No Precounts found for label: ${PRECOUNT}`

test('the screen for the service’s status accepts only labels of precounts', async () => {
  await open('annualAuditServiceStatus')
  await reads(/Scan Precount Label.*%Service Count/)
  const scan = async (label: string) => {
    // A scan waits until no wait overlay is left from the step before.
    await vi.waitFor(() => expect(waits).toHaveLength(0))
    scanner.scanReceived(label, '')
  }
  // Counted after the screen has loaded. A label without 'IAF' is refused before anything is sent,
  // so the number must not grow.
  const { length } = backEnd.requests
  await scan('5072')
  expect(told()).toBe('Invalid Barcode')
  expect(backEnd.requests).toHaveLength(length)

  // Code 101 finds nothing even with an entry in qnty, and 206 reads tasks, which is missing here.
  // The text '205' is not equal to the number 205, so it falls through to the missing qnty.
  for (const [countTask, said] of [
    [{ code: 101, qnty: [{}] }, noneFound],
    [{ code: 206 }, noneFound],
    [{}, noneFound],
    [{ code: 204 }, expect.stringContaining('has been Deleted')],
    [{ code: 205 }, expect.stringContaining('Precount Audit has triggered')],
    [{ code: '205' }, noneFound],
  ] as const) {
    say({ countTask })
    await scan(PRECOUNT)
    await vi.waitFor(() => expect(told()).toEqual(said))
  }

  await scan(PRECOUNT)
  await opened('annualAuditEditDetails')
  expect(document.querySelector('.bar')!.textContent).toContain(`ID: ${PRECOUNT}`)
})
