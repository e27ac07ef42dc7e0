/*
 * Checks which screen an entered location leads to, and how long the count of a pallet stays open.
 * A count starts with `createAudit` and is then found through `auditInHand`. It ends when the
 * store has cancelled or recorded it, or when another associate signs in. Many tests compare the
 * app's side with the store's own list of audits, because the two can differ after a call that
 * fails or gets no reply.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { user } from '@/core/user'
import { answer, backEnd, enterStore, opened, reads, told } from '@/tests/test-kit'
import { $commonAisleServices } from './common-aisle-services'

const aisle = { aisleId: '123', zoneName: 'A', aisleName: '12' }

// Each row holds the location, a part of the last request, the state, and either its parameters or
// the message. Digits alone are sent as an id without leading zeros, so '00123' becomes 123. Other
// input is split at the dashes and put in capitals, so 'a-12' asks for zone A and aisle 12. Where
// the expected part runs on to the next closing tag, it also proves that no further name follows.
test.each([
  ['00123', 'zoneAisleSectionID>123<', 'aisleLocSection', { aisle }],
  ['a-12', 'zoneName>A</als:zoneName><als:aisleName>12</als:aisleName></als', 'aisleLocSection', { aisle }],
  ['A-12-77-7', 'aisleName><als:sectionName>77</als:sectionName></als', 'aisleLocSection', { aisle }],
  ['b-77', 'zoneName>B<', 'aisleLocAisle', { zone: { zoneId: '12', zoneName: 'B' } }],
  ['q-1', 'zoneName>Q<', undefined, 'Invalid location entered: q-1'],
  ['7', 'zoneAisleSectionID>7<', undefined, 'An error occurred finding location: 7'],
])('%s leads to the most exact place that exists', async (location, asked, state, given) => {
  await enterStore()
  const found = await $commonAisleServices.navigateToLocation(location)
  expect(backEnd.requests.at(-1)!.body).toContain(asked)
  expect(found?.state).toBe(state)
  // A location that isn't found gives no parameters, so the message is compared in their place.
  expect(found?.params ?? told()).toEqual(given)
})

describe('the count of a pallet is open', () => {
  beforeEach(() => enterStore({ division: '18' }))
  // Taken off the object like this, the functions have to work without `this`.
  const { createAudit, auditInHand, cancelAudit, finalizePalletAudit } = $commonAisleServices

  test('until the store has cancelled it', async () => {
    const { id } = backEnd.store.pallets[0]!
    // The count is opened with leading zeros but found by the plain id, so both forms must lead to
    // the same pallet.
    await createAudit(`00${id}`, { bin: 'A12-3' })
    await opened('managePallet', { palletId: id })
    const audit = auditInHand(id)!
    expect(audit).toMatchObject({ pallet: id, location: 'A12-3' })
    // A failed cancel must leave the count in hand, or the associate couldn't try again while the
    // store still holds it.
    backEnd.spoilNext({ status: 500 }, 'cancelPalletAudit')
    expect([await cancelAudit(audit), auditInHand(id)]).toEqual([false, audit])
    await reads('An error occurred while canceling the audit')
    expect([await cancelAudit(audit), auditInHand(id)]).toEqual([true, undefined])
  })

  test('until the store has recorded it', async () => {
    const { id, items } = backEnd.store.pallets[0]!
    await createAudit(id)
    const upc = Number(items[0]!.upc)
    await finalizePalletAudit(auditInHand(id)!, [{ itemNbr: '1', upc, displayQuantity: 7 }])
    expect(backEnd.store.pallets[0]!.items.map(({ quantity }) => quantity)).toEqual([7])
    expect(auditInHand(id)).toBeUndefined()
  })

  test('until another associate signs in, even in another store', async () => {
    const { id } = backEnd.store.pallets[0]!
    const { userid, site } = backEnd.user
    await createAudit(id)
    await opened('managePallet')
    // User and site change together, so the cancel must carry the details of the associate who
    // began the count. Sent with the new ones, it would name the wrong user and store.
    user.updateUser({ userId: 'next', siteId: 77 })
    await vi.waitFor(() => expect(backEnd.store.palletAudits).toEqual([]))
    const { body, url } = backEnd.sent('cancelPalletAudit')[0]!
    expect(body).toMatch(`userId>${userid}<`)
    // The pattern allows for a site number that is padded with zeros.
    expect(body).toMatch(new RegExp(`site>0*${site}<`))
    expect(url).not.toContain('77')
    expect(auditInHand(id)).toBeUndefined()
  })

  test('no longer, if its start got no reply or the associate left while it was sent', async () => {
    const { id } = backEnd.store.pallets[0]!
    const isCounted = () => backEnd.store.palletAudits.length > 0
    // The store begins the audit but its reply never arrives, so the store has a count that the
    // app knows nothing about.
    backEnd.spoilNext('unanswered', 'beginPalletAudit')
    // Only the timeouts are faked, so that moving the clock by 20 seconds ends the wait for the
    // reply.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    void createAudit(id)
    await vi.waitFor(() => expect(isCounted()).toBe(true))
    await vi.advanceTimersByTimeAsync(20_000)
    vi.useRealTimers()
    await reads('An error occurred while getting bin information')
    // Nothing here asks for a cancel: the app itself has to end the audit that the store may have
    // begun.
    await vi.waitFor(() => expect(isCounted()).toBe(false))
    await answer('OK')

    await createAudit(id)
    const refuse = backEnd.hold('finalizePalletAudit')
    const count = finalizePalletAudit(auditInHand(id)!, [{ itemNbr: '1', upc: 1, displayQuantity: 7 }])
    user.updateUser({ userId: 'next', siteId: 77 })
    // The one cancel so far belongs to the unanswered start. None is sent for this count while its
    // result is still under way, since the store might yet record it. The cancel follows once that
    // call has failed.
    expect(backEnd.sent('cancelPalletAudit')).toHaveLength(1)
    refuse()
    await expect(count).rejects.toBeTruthy()
    await vi.waitFor(() => expect(isCounted()).toBe(false))
  })

  test('only if the pallet can be read', async () => {
    const { id } = backEnd.store.pallets[0]!
    backEnd.spoilNext({ status: 500 }, 'ALGetPalletUPCs')
    await createAudit(id)
    expect(told()).toBe('Failed to get items in pallet')
    // Neither side holds an audit after the failed read, so there is nothing left to cancel.
    expect([backEnd.store.palletAudits, auditInHand(id)]).toEqual([[], undefined])
  })

  test('for one associate at a time', async () => {
    await createAudit('007')
    expect(told()).toBe('Pallet with ID 7 not found')
    const { id } = backEnd.store.pallets[0]!
    // This puts another associate's audit straight into the store, which the app learns of only
    // when it tries to begin its own.
    backEnd.store.palletAudits = [{ pallet: id, userId: 'tnguyen', auditStartTime: '' }]
    await createAudit(id)
    await reads('The audit is in progress by tnguyen')
    await answer('OK')
    expect(auditInHand(id)).toBeUndefined()
  })
})

test('a pallet is not called missing if the associate cancels the lookup', async () => {
  await enterStore()
  const pallet = $commonAisleServices.getPalletDetails('7')
  // The lookup is still under way at this point. A cancelled one gives undefined without a
  // message, whereas a pallet that doesn't exist is reported as not found.
  cancelPendingServiceCalls(true)
  expect(await pallet).toBeUndefined()
  expect(told()).toBeFalsy()
})
