/*
 * Drives the screens for counting pallets against a simulated back end and checks both what the
 * associate sees and what the store then holds. Most tests run enterClub, openPlace and startCount
 * in that order, because each step works on the screen or data that the one before it left. The
 * shared backEnd object holds the store's pallets and open counts, records the requests sent, and
 * can spoil the next reply of a named operation. Scans arrive as broadcasts, while taps and
 * answers go through the page.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { header, screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { takeInHand } from '@/shared/bins/bin-selection'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { CountPalletController } from '../../ORU_Manage_Pallet/manage-pallet/count-pallet.controller'

const OATS = '01234567890'
const MILK = '07001010241'
const HONEY = '07092012022'

/** Enters a club. Pallets 123 to 125 are in A12-3 with oats and milk, and pallet 126 is in A12-1 with honey. */
async function enterClub(changes = {}) {
  // The changes are spread last, so a test can override the division or add a device or features.
  await enterStore({ division: '18', ...changes })
  const { store } = backEnd
  const sectionOf = (id: number) =>
    store.sections.find(({ aisle, section }) => aisle === '12' && section === (id < 126 ? '3' : '1'))!.id
  // Each item starts at quantity 5, the base of the totals expected later: one scan of oats gives
  // 6, and a scan plus 2 combined from another pallet gives 8.
  store.pallets = [123, 124, 125, 126].map((id) => ({
    id: String(id),
    sectionId: sectionOf(id),
    createDate: '2026-12-30T12:00:00.000Z',
    expirationDate: '',
    items: (id < 126 ? [OATS, MILK] : [HONEY]).map((upc) => ({ upc, quantity: 5, pickQuantity: 0 })),
  }))
}

/**
 * The default pattern matches only if a number follows the name, so a category without its figure
 * is not tapped.
 */
async function openPlace(category = /^All Categories\s*\d/) {
  await open('palletAuditCategory')
  await tap(category)
  await opened('palletCountLocation')
  await tap(/^A12-3/)
  await opened('palletCountPallets')
  await reads('ID 123')
}

async function startCount(id = '123') {
  await tap(new RegExp(`^ID ${id}`))
  await opened('managePallet', { palletId: id })
  await reads('Rolled Oats')
  // Counting and ordinary managing share the managePallet screen. The title tells them apart, so
  // several tests check it.
  expect(header.value.title).toBe('Pallet Count')
}

const bodiesOf = (operation: string) => backEnd.sent(operation).map(({ body }) => body)
/**
 * Looks at the counts open at the back end, not at the screen, so it also shows whether a
 * cancelled count has really ended there.
 */
const isCounting = () => backEnd.store.palletAudits.length > 0

describe.each(['store', 'personal'])('on a %s device', (device) => {
  test('a pallet is counted in its place', async () => {
    await enterClub({ device })
    await openPlace()
    await startCount()
    const named = [...bodiesOf('ALGetDeptPalletAuditLoc'), ...bodiesOf('ALValidPalToBeAudited')]
    // With all categories chosen, neither request may name a department. An empty deptNbr element
    // passes, as the pattern needs a letter or digit right after the tag or colon.
    expect(named.join()).not.toMatch(/deptNbr"?[>:]"?\w/)
    expect(named[1]).toMatch(
      backEnd.store.sections.find(({ section }) => section === '3')!.sgln.split('.')[0]!,
    )
    broadcast('scanned', OATS)
    broadcast('scanned', HONEY)
    await reads('Item added to the list')
    // The third row is milk at this point, as the items expected below show: oats rise from 5 to
    // 6, honey is new with 1, and milk is gone.
    await tap('Remove from Pallet', document.querySelectorAll('.swipe-row')[2])
    await tap('Finalize')
    await reads('Are you sure you want to finalize?, Please return pallet to A12-3')
    await answer('Yes')
    await opened('palletCountPallets')
    expect(told()).toBe('Pallet counted. Select the next one.')
    await reads(/Pallets ?A12-3 ?2/)
    const [pallet] = backEnd.store.pallets
    expect(pallet!.items.map(({ upc, quantity }) => [upc, quantity])).toEqual([
      [OATS, 6],
      [HONEY, 1],
    ])
    // The changes made during a count must reach the store without the requests that assign,
    // remove or update items one at a time.
    expect(backEnd.requests.filter(({ url }) => /AL(Assign|Remove|Update)/.test(url))).toEqual([])
    const inStore = backEnd.requests.filter(({ url }) => url.includes(':60402'))
    // A store device sends its requests to the in-store port without exception, a personal device
    // sends none there.
    expect(inStore).toHaveLength(device === 'store' ? backEnd.requests.length : 0)
  })
})

test('an item that is not on file can’t be counted; the associate has to remove it from the pallet', async () => {
  await enterClub()
  await openPlace()
  // The item is changed before the pallet is opened, so the unknown number is among the items that
  // load.
  backEnd.store.pallets[0]!.items[1]!.upc = '999'
  await startCount()
  await tap('Finalize')
  expect(told()).toMatch(/^999 is not a valid item/)
  expect(bodiesOf('finalizePalletAudit')).toEqual([])
  // The second row is the unknown item. The next tap removes the oats too, which leaves an empty
  // pallet that may be finalized, but only with an extra warning.
  await tap('Remove from Pallet', document.querySelectorAll('.swipe-row')[1])
  await tap('Remove from Pallet')
  await tap('Finalize')
  await reads(/Please return pallet to A12-3 The pallet will be empty./)
  // Declining keeps the count open, so the scan that follows still adds oats to the emptied
  // pallet.
  await answer('No')
  broadcast('scanned', OATS)
  await tap('Finalize')
  await answer('Yes')
  await opened('palletCountPallets')
  expect(backEnd.store.pallets[0]!.items.map(({ upc }) => upc)).toEqual([OATS])
})

test('handing the device over cancels the count, even if it is just beginning', async () => {
  await enterClub()
  await openPlace()
  await startCount()
  await handOverDuring('cancelPalletAudit')
  expect(isCounting()).toBe(false)

  await enterClub()
  await openPlace()
  // Here the hand-over comes while the count is still being started, so the begin request must be
  // followed by exactly one cancel request or the pallet would stay in an open count.
  await handOverDuring('beginPalletAudit', () => tap(/^ID 123/))
  expect([backEnd.sent('cancelPalletAudit').length, isCounting()]).toEqual([1, false])
})

describe('leaving a count', () => {
  beforeEach(async () => {
    await enterClub()
    await openPlace()
    await startCount()
  })

  // Each row holds a name, the screen expected after a Yes, and the way to leave. Starting the
  // settings as a new task also ends at the list of pallets.
  test.each([
    ['by the way back', 'palletCountPallets', () => screens.back()],
    [
      'for another task',
      'palletCountPallets',
      () => $stateLoader.go('settings', undefined, { startsTask: true }),
    ],
    ['to sign out', 'landingPage', () => screens.go('landingPage')],
  ] as const)('%s asks, then cancels the count and opens %s', async (_, place, leave) => {
    // The promise is kept and not awaited here, because it settles only after the question is
    // answered. With No it yields false, and both the screen and the count stay.
    const leaving = leave()
    await reads('Are you sure you want to cancel?, Please return pallet to A12-3')
    await answer('No')
    expect([await leaving, screens.front?.state, isCounting()]).toEqual([false, 'managePallet', true])
    void leave()
    await answer('Yes')
    await opened(place)
    expect(isCounting()).toBe(false)
  })

  test('if cancelling fails, the pallet opens as a count again, and other pallets don’t', async () => {
    // The refused cancellation leaves the count open at the back end, so pallet 123 must come up
    // as a count later, while 126 opens for ordinary managing.
    backEnd.spoilNext({ status: 500 }, 'cancelPalletAudit')
    void screens.back()
    await answer('Yes')
    await reads('An error occurred while canceling the audit')
    await answer('OK')
    expect(screens.front?.state).toBe('managePallet')
    await $stateLoader.go('managePalletSearch')
    broadcast('scanned', '126')
    await opened('managePallet', { palletId: '126' })
    expect(header.value.title).toBe('Manage Pallet')
    await screens.back()
    broadcast('scanned', '123')
    await opened('managePallet', { palletId: '123' })
    expect(header.value.title).toBe('Pallet Count')
  })

  test('a count stays open behind an item’s screen, until the landing page opens', async () => {
    await $stateLoader.go('item-lookup', { upc: OATS })
    void $stateLoader.go('landingPage')
    // The question names the pallet, as its screen is behind the item's screen when the associate
    // leaves for the landing page.
    expect(await answer('Yes')).toBe('Pallet ID 123')
    await opened('landingPage')
    expect(isCounting()).toBe(false)
  })

  test('after the count was finalized from another screen, going back skips it', async () => {
    await $stateLoader.go('item-lookup', { upc: OATS })
    // Opens the same pallet a second time, above the item's screen. Finalizing there ends the
    // count that the first pallet screen below still belongs to, so the way back must pass over
    // that screen and send no cancellation.
    await $commonAisleServices.openPallet('123')
    await reads('Rolled Oats')
    await tap('Finalize')
    await answer('Yes')
    await opened('item-lookup')
    void screens.back()
    await opened('palletCountPallets')
    expect(backEnd.sent('cancelPalletAudit')).toEqual([])
  })

  test('leaving asks even if somebody else has taken the count over', async () => {
    // Rewrites the open count in the store so that it belongs to another user, as if a colleague
    // had begun it.
    Object.assign(backEnd.store.palletAudits[0]!, { userId: 'b0other', auditStartTime: '1' })
    // Both rounds show the same message for different reasons: first the associate's own count
    // turns out to be over, then a new one is refused.
    for (const _ of ['the count is over', 'it can not begin again']) {
      await tap('Finalize')
      await answer('Yes')
      await reads('The audit is in progress by b0other')
      await answer('OK')
    }
    void screens.back()
    await answer('Yes')
    await opened('palletCountPallets')
    // The colleague's count must survive when this associate leaves.
    expect(isCounting()).toBe(true)
  })

  test.each([
    [{ status: 500 }, 'An error occured while trying to finalize pallet audit'],
    [{ status: 0 }, 'Pallet ID 123: this may have been recorded'],
  ])('after a failed request, the count can be finalized again (%o)', async (fault, message) => {
    broadcast('scanned', OATS)
    backEnd.spoilNext(fault, 'finalizePalletAudit')
    await tap('Finalize')
    await answer('Yes')
    await reads(message)
    // Only the error with status 500 opens a dialog to dismiss. Status 0 is falsy, and its message
    // needs no answer.
    if (fault.status) await answer('OK')
    await tap('Finalize')
    await answer('Yes')
    await opened('palletCountPallets')
    // The scan made before the failure is kept and counted once: 5 + 1 = 6, not 7 after the second
    // attempt.
    expect(backEnd.store.pallets[0]!.items[0]!.quantity).toBe(6)
    expect([backEnd.sent('cancelPalletAudit'), isCounting()]).toEqual([[], false])
  })
})

test('after a lost reply, the recorded count stays and the pallet is free', async () => {
  await enterClub()
  await openPlace()
  await startCount()
  await tap('Remove from Pallet')
  backEnd.spoilNext('unanswered', 'finalizePalletAudit')
  // Only the two timeout functions are faked, so the wait for a reply can be skipped by moving the
  // clock while everything else runs as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await tap('Finalize')
  await answer('Yes')
  // The store must have recorded the count before the clock moves on. Otherwise the test would
  // show a request that never took effect, not a lost reply.
  await vi.waitFor(() => expect(backEnd.store.pallets[0]!.isAudited).toBe(true))
  await vi.advanceTimersByTimeAsync(20_000)
  vi.useRealTimers()
  await reads('this may have been recorded')
  void screens.back()
  await answer('Yes')
  await opened('palletCountPallets')
  // One item is left of two, so the removal was recorded although no reply came, and leaving did
  // not undo it.
  expect([isCounting(), backEnd.store.pallets[0]!.items.length]).toEqual([false, 1])
  await open('managePalletSearch')
  broadcast('scanned', '123')
  await opened('managePallet')
  expect(header.value.title).toBe('Manage Pallet')
})

test('a pallet can’t be counted until its items have loaded', async () => {
  await enterClub()
  await openPlace()
  backEnd.spoilNext({ status: 500 }, 'ALGetUPCAndLocationInfo')
  await tap(/^ID 123/)
  await reads('Failed to get items in pallet')
  // A scan must have no effect while the items are missing, or a count could begin from an
  // incomplete list.
  broadcast('scanned', OATS)
  expect(textInSight()).not.toMatch(/Finalize|Rolled Oats/)
  await tap('Try Again')
  await reads(/Rolled Oats.*Finalize/)
})

test('what is combined with a pallet is added to what was counted on it', async () => {
  await enterClub()
  await openPlace()
  await startCount()
  const quantities = () =>
    front<typeof CountPalletController>('managePallet').pallet.items.itemsShown.map(
      ({ upc, displayQuantity }) => [`0${upc}`, displayQuantity],
    )
  broadcast('scanned', OATS)
  const combine = async () => {
    await tap('More')
    await tap('Combine Pallets')
    await opened('combinePallet')
    broadcast('scanned', '126')
    await reads('Pallet ID 126')
    await tap('DONE')
    await opened('managePallet')
  }
  // Pallet 126 gets 2 oats and 2 milk besides its honey. Oats then come to 5 + 1 + 2 = 8 and milk
  // to 5 + 2 = 7. Honey is new to pallet 123 and arrives without a quantity, which blocks
  // finalizing until a scan makes it 1.
  for (const upc of [OATS, MILK]) backEnd.store.pallets[3]!.items.push({ upc, quantity: 2, pickQuantity: 0 })
  await combine()
  await vi.waitFor(() =>
    expect(quantities()).toEqual([
      [OATS, 8],
      [MILK, 7],
      [HONEY, undefined],
    ]),
  )
  await tap('Finalize')
  expect(told()).toBe('Please enter a quantity greater than zero')
  broadcast('scanned', HONEY)
  await tap('Finalize')
  await answer('Yes')
  await opened('palletCountPallets')
  expect(backEnd.store.pallets[0]!.items.map(({ quantity }) => quantity)).toEqual([8, 7, 1])
})

test('a missing expiration date for added items doesn’t end the count', async () => {
  await enterClub()
  // The first visit only serves to look up the department of honey. The second one names that
  // department in the feature's text, which makes the date mandatory for honey.
  const { acctDeptNbr } = backEnd.store.items.find(({ upc }) => upc === HONEY)!
  const featureTexts = [{ configName: '@AF-EXP', configValueText: acctDeptNbr }]
  await enterClub({ features: ['@UA-MANDATORY-EXP'], featureTexts })
  await openPlace()
  await startCount()
  broadcast('scanned', OATS)
  await tap('More')
  await tap('Combine Pallets')
  broadcast('scanned', '126')
  await reads('Pallet ID 126')
  await tap('DONE')
  await opened('managePallet')
  // Declining the date leads to the question whether to cancel the count. After No the count goes
  // on, and the date is asked for again on finalizing.
  await answer('Cancel')
  await reads('Are you sure you want to cancel?')
  await answer('No')
  broadcast('scanned', HONEY)
  await tap('Finalize')
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no date wanted'),
  )
  await edit(field, '02/28/28', 0, field.value.length)
  await answer('Done')
  await answer('Yes')
  await opened('palletCountPallets')
  const [{ items, expirationDate }] = backEnd.store.pallets as [(typeof backEnd.store.pallets)[0]]
  expect(items.map(({ quantity }) => quantity)).toEqual([6, 5, 1])
  // Months count from 0 in JavaScript, so 1 is February. The date is midnight in local time,
  // written as UTC.
  expect(expirationDate).toBe(new Date(2028, 1, 28).toISOString())
})

describe('pallets in a place to count', () => {
  beforeEach(async () => {
    await enterClub()
    await openPlace(/^92/)
  })

  test('a pallet that is not there can be removed from the list', async () => {
    backEnd.spoilNext({ status: 500 }, 'ALRemovePalletFromSection')
    // The first round meets the spoiled reply and leaves the list as it was. The second removes
    // pallet 123, so 3 pallets become 2.
    for (const outcome of [/Contact field support. \(AL0406\)/, /Pallets ?A12-3 ?2/]) {
      await tap('Not in Bin')
      await reads(/Are you sure you want to remove this Pallet\?/)
      await answer('Remove')
      await reads(outcome)
      if (outcome.source.includes('AL0406')) await answer('OK')
    }
    expect(told()).toBe('Pallet was successfully deleted from the bin: 123')
    await tap('Not in Bin')
    await answer('Remove')
    await reads(/Pallets ?A12-3 ?1/)
    await tap('Not in Bin')
    await answer('Remove')
    await opened('palletCountLocation')
  })

  test('after another bin was taken in hand, no message names the bin to return the pallet to', async () => {
    await $stateLoader.go('settings')
    takeInHand({ bin: 'B7-1', sgln: '7' })
    await screens.back()
    await startCount()
    await tap('Finalize')
    // The pattern wants the No button right after the question mark, which leaves no room for a
    // hint about a bin.
    await reads(/Are you sure you want to finalize\?No/)
    await answer('No')
  })

  test('a pallet created in the place is counted at once', async () => {
    await tap('Create Pallet')
    await opened('createPallet')
    broadcast('scanned', HONEY)
    await reads('Honey')
    await tap('Create')
    await opened('palletCountPallets')
    await vi.waitFor(() => expect(told()).toBe('Pallet counted. Select the next one.'))
    // The new pallet gets number 127, after 126. Its request names department 92, as the place was
    // opened from that category and not from all of them.
    expect(bodiesOf('ALValidPalToBeAudited')[0]).toMatch(/palletId>127<.*deptNbr>92</)
    expect(isCounting()).toBe(false)
  })

  test('after the last pallet, the list of places shows again', async () => {
    // The pallets are marked while the list is already on screen, so 124 can still be tapped. Once
    // the count is cancelled, nothing is left to show here.
    for (const pallet of backEnd.store.pallets.slice(0, 3)) pallet.isAudited = true
    await startCount('124')
    void screens.back()
    await answer('Yes')
    await opened('palletCountLocation')
    expect(told()).toBe('There are no more pallets that need to be audited in this location.')
  })
})

test('the filtered categories open as one list of places', async () => {
  await enterClub()
  $kvFilter.setSelection(['1', '92'])
  await open('palletAuditCategory')
  await tap(/^Filtered Categories/)
  await opened('palletCountLocation', { catNbr: '1,92' })
  await reads(/Category ?Locations ?1,92 ?2/)
  // Both departments go out in one request, each as its own number and not as the joined text of
  // the screen's parameter.
  expect(bodiesOf('ALGetDeptPalletAuditLoc')[0]!.match(/(?<=deptNbr>)\d+/g)).toEqual(['1', '92'])
  // The filter is shared by the whole program, so it is cleared for the tests that follow.
  $kvFilter.setSelection([])
})

test.each([
  [{ status: 500 }, 'An error occurred while getting the list of bins'],
  [{ status: 0 }, 'An error occurred while getting the list of bins'],
  [undefined, 'There are no Audit locations in this Category'],
])('if there are no places to count, the categories show again (%o)', async (fault, message) => {
  await enterClub()
  await open('palletAuditCategory')
  await reads('All Categories')
  // Without a fault, the pallets vanish only after the categories have loaded, so there is still a
  // category to tap.
  if (fault) backEnd.spoilNext(fault, 'ALGetDeptPalletAuditLoc')
  else backEnd.store.pallets = []
  await tap(/^All Categories\s*\d/)
  await vi.waitFor(() => expect(told()).toBe(message))
  await opened('palletAuditCategory')
})
