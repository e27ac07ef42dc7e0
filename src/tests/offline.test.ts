/*
 * Takes the connection away at different moments and checks that the failure carries unsent:
 * 'offline' and that the screens show "No connection". The tests enter a store first and call
 * goOffline just before the step that has to fail, so that the steps before it still get their
 * answers. In the last test navigator.onLine is wrong instead, and requests do get through.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { AssociateServicesPublic } from '@/back-end/operations/associate'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { replenishmentOperations } from '@/back-end/operations/replenishment'
import { hasNamedError, wasRefused } from '@/back-end/service-error'
import { sendHttp } from '@/back-end/transport/http'
import { network } from '@/back-end/transport/network'
import { $kvToastr } from '@/core/overlays/toastr'
import { AbortHandle } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { FSSDepartmentService } from '@/features/ORU_Mobile_FSS/feature-space-sales/services/FSSDepartmentService'
import { VeskServices } from '@/features/ORU_VESK/services/vesk.services'
import { isOnNoFile } from '@/shared/items/typed-number'
import { answer, backEnd, choose, enterStore, open, opened, reads, tap, told } from './test-kit'
import { OATS, scan, startBinning } from './test-steps'

/**
 * Only the value of the property changes and no "offline" event is fired, so code notices this
 * only when it reads navigator.onLine. Restoring the mocks after each test brings the real value
 * back.
 */
const goOffline = () => void vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
afterEach(() => void vi.restoreAllMocks())

/**
 * The user is read when the function is called, which is after enterStore has filled in the
 * associate of the new store.
 */
const lookUp = () => ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc: 1234567890 })

test.each<[string, 'store' | 'personal', () => Promise<unknown>]>([
  ['the store’s server', 'store', lookUp],
  ['the gateway, which wants a token', 'personal', lookUp],
  ['a signed service', 'store', () => AssociateServicesPublic.Authenticate({ user: user.getUser() })],
  [
    'a cloud service',
    'store',
    () =>
      replenishmentOperations.GetReplenishmentOutDetails({ user: user.getUser(), itemNbr: '1', division: 1 }),
  ],
  [
    'the label registry',
    'store',
    () => VeskServices.GetVeskItemDetails({ user: user.getUser(), veskCode: '4990000123' }),
  ],
  ['the service of the features', 'store', () => FSSDepartmentService.getData({ user: user.getUser() })],
])('without a connection, no request goes to %s, and the failure says why', async (_, device, ask) => {
  await enterStore({ device })
  goOffline()
  // The catch turns a rejection into a plain value. If the request were answered after all, the
  // reply would end up here and fail the next check, because it has no unsent: 'offline'.
  const failure = await ask().catch((thrown) => thrown)
  expect(failure).toMatchObject({ unsent: 'offline' })
  // The failure must not look like an answer of the back end. Screens would then say that the item doesn't exist.
  expect([wasRefused(failure), hasNamedError(failure), isOnNoFile(failure)]).toEqual([true, false, false])
  // The service itself shows no message. Telling the associate is left to the screen that asked,
  // as the tests below check.
  expect([backEnd.requests, told()]).toEqual([[], undefined])
})

test.each<[string, string, () => Promise<unknown>]>([
  [
    'items',
    '1',
    async () => {
      // This returns once the scanned oats are on the screen, so their lookup still has a
      // connection and only Finalize goes without one.
      await startBinning()
      goOffline()
      await tap('Finalize')
    },
  ],
  [
    'a pallet',
    '18',
    async () => {
      await open('start-binning')
      await scan('880001')
      await opened('select-pallet')
      await reads('880001')
      backEnd.spoilNext(Promise.resolve().then(goOffline), 'getBinList_AL')
      await scan(backEnd.store.sections[0]!.id)
    },
  ],
])('"No connection" is the reason why %s could not be binned', async (_, division, bin) => {
  await enterStore({ division })
  await bin()
  await reads('No connection')
})

test('the associate reads "No connection" after a lookup and after a change', async () => {
  await enterStore({ site: '5722', country: 'UK' })
  await open('vesk-waste-entry-scan')
  await scan(OATS)
  await choose('Damaged')
  goOffline()
  await tap('Create Entry')
  await reads('No connection')
  expect(await answer('OK')).toBe('Waste Entry Error')
  await screens.back()
  for (const label of [OATS, '4990000123']) {
    // Without this, the message about the first label could satisfy the wait for the second one at
    // once.
    $kvToastr.remove()
    await scan(label)
    await vi.waitFor(() => expect(told()).toBe('No connection'))
  }
})

test('a web view that says "offline" although it is connected can work, and isn’t believed when an answer is lost', async () => {
  await enterStore()
  goOffline()
  const reply = { status: 200, statusText: '', headers: {}, body: '{}' }
  // With network.send replaced, the test alone decides whether a request gets through, whatever
  // navigator.onLine says.
  const send = vi.spyOn(network, 'send').mockResolvedValue(reply)
  const ask = () => sendHttp({ method: 'POST', url: 'https://a.test/' }, new AbortHandle('change'))
  expect(await ask()).toMatchObject({ status: 200 })
  // Status -1 stands for a lost answer. The request did leave, so it must not count as refused,
  // even though navigator.onLine still says false.
  send.mockResolvedValue({ ...reply, status: -1 })
  const failure = await ask().catch((thrown) => thrown)
  // The server may have recorded the change.
  expect([failure.status, wasRefused(failure)]).toEqual([-1, false])
})
