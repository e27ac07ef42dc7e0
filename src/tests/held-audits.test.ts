/*
 * Spoils chosen requests and checks that no audit stays open in the simulated store once the
 * associate has left it. In the table, `begin` opens an audit, its cancellation gets lost while
 * `leave` closes the screen, and an ordinary item lookup then gives the app the chance to cancel
 * it. The other tests spoil the start or the end of a count, or make sure that an audit which is
 * still in use is not cancelled. A request has to be spoilt before the step that sends it.
 */
import { expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { answer, backEnd, enterStore, open, opened, reads, tap } from './test-kit'
import { lookUpOats, oats, OATS, scan } from './test-steps'

/** An open audit locks out colleagues. These tests lose the requests that cancel one. */

const lose = (operation: string) => backEnd.spoilNext({ status: 0 }, operation)

async function openBin() {
  // Nobody is asked to pick the oats.
  oats().shelfCapacityQty = 0
  await open('backroomToolStart')
  await scan('B001001003')
  await reads('Begin Scanning Items')
}

/**
 * Shared by both CAP rows. `held` is a function, so each check sees the audits as they are at that
 * moment.
 */
const bin = { cancellation: 'cancelAudit', held: () => backEnd.store.binAudits }

test.each([
  {
    ...bin,
    job: 'CAP',
    begin: openBin,
    // Nothing has been counted yet, so the screen closes without a question.
    leave: () => screens.back(),
    reads: '001/001/003: An error occurred while canceling the audit',
  },
  {
    ...bin,
    job: 'CAP, after a scan',
    async begin() {
      await openBin()
      await scan(OATS)
      await reads('Rolled Oats')
    },
    async leave() {
      // The app tries it again when the screen closes.
      lose('cancelAudit')
      // Not awaited, because going back waits for the answer to its question. Awaiting it here
      // would keep the answer from ever being given.
      void screens.back()
      await answer('Yes')
      await reads('An error occurred while canceling the audit')
      await answer('OK')
    },
    reads: 'Scan Bin to CAP',
  },
  {
    job: 'Pallet Count',
    store: { division: '18' },
    async begin() {
      await open('managePalletSearch')
      await $commonAisleServices.startPalletAudit(backEnd.store.pallets[0]!.id)
      await reads('Finalize')
    },
    async leave() {
      void screens.back()
      await answer('Yes')
      await reads('this may have been recorded')
      // The associate may go on counting until they leave.
      await scan('07013010515')
      await reads('Item added to the list')
      // Lets work that is already queued run first, so a cancellation sent by mistake would show
      // up in the count below.
      await new Promise((resolve) => setTimeout(resolve))
      expect(backEnd.sent('cancelPalletAudit')).toHaveLength(1)
      // The second cancellation reaches the back end but fails, so the audit is still held there
      // when the screen has closed.
      backEnd.spoilNext({ status: 500 }, 'cancelPalletAudit')
      await screens.back()
      const { id } = backEnd.store.pallets[0]!
      // The app no longer treats the audit as being worked on, although the store still has it.
      await vi.waitFor(() => expect($commonAisleServices.auditInHand(id)).toBeUndefined())
    },
    reads: 'Scan/Enter Pallet',
    cancellation: 'cancelPalletAudit',
    held: () => backEnd.store.palletAudits,
  },
])('$job: is cancelled with the next request that gets through', async ({ store, begin, leave, ...job }) => {
  await enterStore(store)
  await begin()
  // Set after `begin`, so that it meets the cancellation sent on leaving.
  lose(job.cancellation)
  await leave()
  await reads(job.reads)
  // Proves that the audit was left behind. Otherwise the empty list at the end would say nothing.
  expect(job.held()).toHaveLength(1)
  // Any ordinary request would do. Its success shows that the connection is back, and the
  // cancellation follows.
  await lookUpOats()
  await vi.waitFor(() => expect(job.held()).toEqual([]))
})

test('a bin whose count was recorded unheard, and begun again unheard, is given back', async () => {
  await enterStore()
  await openBin()
  await scan(OATS)
  await reads('Rolled Oats')
  // The back end records the count but the app doesn't hear of it, so the app can't tell whether
  // the bin is still open.
  backEnd.spoilNext('unheard', 'finalizeAudit')
  await tap('Finalize Bin')
  await reads('may have been recorded')
  // One request to begin gets through without its answer being heard, and another is lost. The
  // store therefore holds the bin again, while the app has had no confirmation.
  backEnd.spoilNext('unheard', 'beginAudit')
  lose('beginAudit')
  void screens.back()
  await answer('Yes')
  await answer('OK')
  await reads('Scan Bin to CAP')
  expect(backEnd.store.binAudits).toHaveLength(1)
  await lookUpOats()
  await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
})

test('a bin that the associate has opened again stays theirs', async () => {
  await enterStore()
  await openBin()
  lose('cancelAudit')
  // Keeps the second cancellation under way while the bin is opened.
  const arrive = backEnd.hold('cancelAudit')
  await screens.back()
  await scan('B001001003')
  await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(2))
  await opened('backroomToolMain')
  // The bin must not be begun again while its cancellation is under way. A cancellation that
  // arrived after the new start would take the bin from the associate.
  expect(backEnd.sent('beginAudit')).toHaveLength(1)
  arrive()
  await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(2))
  await scan(OATS)
  await reads('Rolled Oats')
  // Two cancellations were sent, the lost one and the held one, and the audit begun afterwards is
  // still there.
  expect([backEnd.sent('cancelAudit').length, backEnd.store.binAudits.length]).toEqual([2, 1])
})

test('a count that could not be recorded stays open while the associate goes on with it', async () => {
  await enterStore()
  await openBin()
  await scan(OATS)
  await reads('Rolled Oats')
  lose('finalizeAudit')
  await tap('Finalize Bin')
  await reads('this may have been recorded')
  // Before the second try at recording, the app begins the audit again, and this fails too. The
  // count still stays open.
  backEnd.spoilNext({ status: 500 }, 'beginAudit')
  await tap('Finalize Bin')
  await answer('OK')
  await scan('07013010515')
  await reads('Facial Tissues')
  await new Promise((resolve) => setTimeout(resolve))
  // The failed attempts must not lead to a cancellation while scanning goes on.
  expect(backEnd.sent('cancelAudit')).toEqual([])
  backEnd.spoilNext({ status: 500 }, 'beginAudit')
  // Leaves the screen without asking the associate.
  await screens.go('landingPage', {}, { unasked: true })
  // The three are the first opening, the failed start before recording again, and the failed one
  // on leaving.
  await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(3))
  await lookUpOats()
  await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
})
