/*
 * Tests the assignment of precounts from the scanning of items to the request that reaches a
 * simulated back end. Most cases begin with start, feed items in through scan, tap Submit and then
 * inspect submitted. They cover single items and whole sections, refusals, lost connections and
 * answers, a change of associate and leaving the screen midway. The recurring concern is that no
 * item is assigned twice and none is lost.
 */
import { expect, test, vi } from 'vitest'
import { LoggingServices } from '@/back-end/operations/logging'
import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { scanner } from '@/core/device/scanner'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import {
  answer,
  backEnd,
  enterStore,
  front,
  open,
  opened,
  reads,
  handOverDuring,
  tap,
  told,
} from '@/tests/test-kit'
import { newPrecount } from '../../../../../simulator/store/inventory'
import type { AnnualPrecountScanItemController } from './annual-audit-precount-scan-item.controller'
import type { PrecountWish } from './assignment'

const OATS = '01234567890'
/** This item stands in A13-1. */
const TISSUE = '07013010241'

async function scan(upc: string) {
  // A scan during a wait is refused with an error beep, as the test for whole sections shows, so
  // the scan is held back until no wait is open.
  await vi.waitFor(() => expect(waits).toHaveLength(0))
  scanner.scanReceived(upc, '')
}

/** Chooses a fixture type, then a section that follows a modular, and opens the screen that scans its items. */
async function start(itemChoice: PrecountWish['itemChoice'], fixtureType: string, changes: object = {}) {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }], ...changes })
  appCache().add('invAuditId', 'A2')
  // The earlier screens are opened too, because a successful submit goes back past two of them and
  // has to land on this one.
  await open('annualSelectPrecount')
  await open('annualPrecountScanAisle', { fixtureType })
  const section = backEnd.store.sections.find(({ zone, aisle }) => zone + aisle === 'A13')!
  const place = {
    type: 'SF',
    location: section.sgln,
    name: `A13-${section.section}`,
    id: section.id,
    itemChoice,
    comments: 'The lower shelf only',
  }
  await open('annualPrecountScanItem', { fixtureType, place })
  return section
}

/**
 * Refused requests are included, so an empty result proves that nothing was sent, not merely that
 * nothing succeeded.
 */
const submitted = () => backEnd.sent('audits').map(({ body }) => JSON.parse(body).auditTaskSubmission)

test.each(['store', 'personal'])(
  'single items are assigned with a note, the newest first, on a %s device',
  async (device) => {
    const section = await start('Individual', 'Endcap', { device })
    await scan(OATS)
    await reads('Rolled Oats')
    await scan(TISSUE)
    // The pattern also fixes the order: department 13, the count of two, then the newer item
    // before the older one.
    await reads(/13 .*SKUs 2.*Toilet Paper.*Rolled Oats/)
    await scan(OATS)
    expect(told()).toBe('Item is already present')
    const log = vi.spyOn(LoggingServices, 'LogEvent')
    await tap('Submit')
    await opened('annualSelectPrecount')
    expect(told()).toBe('Precount Assigned')
    // The newest item represents the precount in the log. Number drops the leading zero, so the
    // UPC is 7013010241.
    const record = { upc: Number(TISSUE), status: 'INITIAL', autoAdded: 'Y', allLocations: true }
    expect(log.mock.calls.map(([told]) => told)).toContainEqual(expect.objectContaining(record))
    const item = { quantity: 0, autoAdded: 'Y' }
    // Toilet Paper stands in A13-1 itself, so the category 0013-0001-0001 comes from the item's
    // own modular and not from the section.
    const task = {
      itemIndicator: 'Y',
      location: section.sgln,
      locationName: `A13-${section.section}`,
      locationType: 'SF',
      fixtureType: 'ENDCAP',
      taskName: 'COUNT',
      taskType: 'COUNT',
      taskStatus: 'INITIAL',
      notes: 'The lower shelf only',
      modCategoryText: '0013-0001-0001',
      upc: Number(TISSUE),
      itemCounts: [
        expect.objectContaining({ ...item, upc: Number(TISSUE) }),
        expect.objectContaining({ ...item, upc: Number(OATS) }),
      ],
    }
    expect(submitted()).toEqual([{ deptLocation: [{ deptNumber: 13, locations: [task] }] }])
    if (device === 'personal')
      expect(backEnd.requests.filter(({ url }) => url.includes(':60402/'))).toEqual([])
  },
)

test('for a whole section, only the last scanned item is sent; after a refusal, the associate can submit again', async () => {
  const section = await start('EntireSection', 'ActionAlley')
  await scan(TISSUE)
  await reads('Toilet Paper')
  await scan(OATS)
  await reads(/SKUs 1.*Rolled Oats/)
  await vi.waitFor(() => expect(waits).toHaveLength(0))
  const vm = front<typeof AnnualPrecountScanItemController>('annualPrecountScanItem')
  // The second scan has replaced the first item instead of joining it.
  expect(vm.items.map(({ upc }) => upc)).toEqual([Number(OATS)])

  const error = { code: '999', description: 'The section is closed' }
  // A refusal can arrive as a failed status or as an error inside the body of an answer. Both have
  // to leave the item listed for another try.
  for (const refusal of [{ status: 500 }, { body: JSON.stringify({ error }) }]) {
    backEnd.spoilNext(refusal, 'audits')
    await tap('Submit')
    await reads('Unable to assign precount')
    await answer('OK')
  }
  const goOn = backEnd.hold('audits')
  await tap('Submit')
  // Two refused attempts and the one now on hold make three.
  await vi.waitFor(() => expect(backEnd.sent('audits')).toHaveLength(3))
  const beep = vi.spyOn($audio, 'error')
  scanner.scanReceived(TISSUE, '')
  expect(beep).toHaveBeenCalledOnce()
  goOn()
  await opened('annualSelectPrecount')
  const [locations] = submitted().at(-1).deptLocation[0].locations
  // The item stands elsewhere, so the modular comes from the section.
  const modCategoryText = `0013-0013-${section.id}`
  expect(locations).toMatchObject({
    itemIndicator: 'N',
    upc: Number(OATS),
    itemCounts: [],
    modCategoryText,
  })
})

test.each([
  ['there is no connection', 'No connection'],
  ['the precounts that the place has cannot be read', 'Unable to assign precount'],
])('if %s, nothing is assigned, and the next attempt works', async (_, said) => {
  await start('Individual', 'Endcap')
  await scan(OATS)
  await reads('Rolled Oats')
  const isOffline = said === 'No connection'
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!isOffline)
  // Only the reading of existing precounts fails here. Without it a colleague's precount could go
  // unnoticed, so the submission must not follow.
  if (!isOffline) backEnd.spoilNext({ status: 0 }, '/precount/ENDCAP')
  await tap('Submit')
  await reads(said)
  await answer('OK')
  expect(submitted()).toEqual([])
  // The connection has to be back before the second attempt.
  isOnline.mockRestore()
  await tap('Submit')
  await opened('annualSelectPrecount')
  expect(submitted()).toHaveLength(1)
})

test.each([
  ['', []],
  [', only what was added since', [TISSUE]],
])('a precount that was assigned without an answer is not assigned twice%s', async (_, more) => {
  const section = await start('Individual', 'Endcap')
  const { precounts } = backEnd.store.inventory
  await scan(OATS)
  await reads('Rolled Oats')
  // Submitting reads the precounts of the place before and after sending. The resolved promise
  // lets the first read through, the submission then gets no answer, and the second read fails, so
  // the outcome stays open.
  backEnd.spoilNext(Promise.resolve(), '/precount/ENDCAP')
  backEnd.spoilNext({ status: 0 }, 'audits')
  backEnd.spoilNext({ status: 500 }, '/precount/ENDCAP')
  await tap('Submit')
  await reads(`A13-${section.section}: this may have been recorded`)
  // Plays the part of the back end having recorded the first attempt after all.
  precounts.push({ ...newPrecount(98), fixtureType: 'ENDCAP', location: section.sgln })
  for (const upc of more) await scan(upc)
  await reads(`SKUs ${1 + more.length}`)
  await tap('Submit')
  await opened('annualSelectPrecount')
  expect(told()).toBe('Precount Assigned')
  // Joins the items of all submissions. With Toilet Paper added, the first holds Rolled Oats and
  // the second only Toilet Paper, so each UPC appears once.
  const listed = submitted().map(({ deptLocation }) => deptLocation[0].locations[0].itemCounts)
  expect(listed.flat().map(({ upc }) => upc)).toEqual([OATS, ...more].map(Number))
})

// The handover is tried at three stages: checking the place, looking up the modular and sending
// the precount.
test.each(['/precount/ENDCAP', 'ALGetSectionToModularAssignment', 'audits'])(
  'a precount is still assigned when the next associate signs in during %s',
  async (operation) => {
    const section = await start('Individual', 'Endcap')
    await scan(OATS)
    await reads('Rolled Oats')
    await handOverDuring(operation, () => tap('Submit'))
    const modCategoryText = `0013-0013-${section.id}`
    expect(submitted()).toMatchObject([{ deptLocation: [{ locations: [{ modCategoryText }] }] }])
  },
)

test('leaving the screen while a precount is assigned loses nothing, and the result shows at once', async () => {
  const section = await start('Individual', 'Endcap')
  await scan(OATS)
  await reads('Rolled Oats')
  let goOn = () => {}
  const modulars = 'ALGetSectionToModularAssignment'
  // Holds back the modular lookup, so that the associate can leave before the precount is sent.
  backEnd.spoilNext(new Promise<void>((resolve) => (goOn = resolve)), modulars)
  await tap('Submit')
  await vi.waitFor(() => expect(backEnd.sent(modulars)).toHaveLength(1))
  await screens.back()
  goOn()
  await vi.waitFor(() => expect(told()).toBe('Precount Assigned'))
  // The message appears on the screen to which the associate went back, and the late success does
  // not move them any further.
  expect(screens.front?.state).toBe('annualPrecountScanAisle')
  const [{ deptLocation }] = submitted()
  expect(deptLocation[0].locations[0].modCategoryText).toBe(`0013-0013-${section.id}`)
})
