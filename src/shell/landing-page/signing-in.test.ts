/*
 * Tests signingIn against a simulated back end: how the division number decides banner and market,
 * and when a failed authentication leads out of the app. The banner and the user live in shared
 * objects, so they are set anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appScope } from '@/core/app-scope'
import { layers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { signingIn } from './signing-in'

beforeEach(() => {
  appScope.isKorvoOrTallis = undefined
  user.updateUser({ userId: 'mlopez7', siteId: 1234, token: 'a', domain: 'store', countryCode: 'US' })
})

test('the banner and the kind of site come from the store’s configuration', async () => {
  for (const [division, siteType, market] of [
    ['18', 'Club', 10],
    ['1', 'Store', 7],
  ]) {
    // Division 18 gives Tallis, for which bkToolUser returns 10 at once. Division 1 gives Korvo,
    // so the country US decides and the result is 7.
    simulatedBackEnd({ division })
    await signingIn.isKorvoOrTallis()
    expect(user.getUser().siteType).toBe(siteType)
    expect(signingIn.bkToolUser()).toBe(market)
  }
})

test('on a personal device, an associate without a token has to leave, after pending changes have ended', async () => {
  const toHost = vi.fn()
  vi.stubGlobal('sendHALYARDevent', toHost)
  const backEnd = simulatedBackEnd()
  appScope.isBYOD = true
  backEnd.spoilNext('silence')
  const cancelled = signingIn.userInitialize()
  await vi.waitFor(() => expect(backEnd.requests).toHaveLength(1))
  // A cancelled authentication returns before the kind of device is asked for, so no message comes
  // although isBYOD is true.
  $kvServiceManager.cancelAllRequests()
  await cancelled

  backEnd.spoilNext({ status: 500 })
  // While isBYOD is undefined, the failure waits in isPersonalDevice. The message may come only
  // after the flag has become true.
  appScope.isBYOD = undefined
  const authenticated = signingIn.userInitialize()
  await new Promise((done) => setTimeout(done, 50))
  expect(layers).toHaveLength(0)
  appScope.isBYOD = true
  await authenticated
  expect(layers).toHaveLength(1)

  let end!: () => void
  // This pending change holds exitApp at whenChanged until end() is called.
  void $oruLoading.quietly(new Promise<void>((resolve) => (end = resolve)))
  const { buttons } = layers[0]!.props as { buttons: { onTap: (event: Event) => void }[] }
  buttons[0]!.onTap(new Event('click'))
  await new Promise((resolve) => setTimeout(resolve))
  expect(toHost).not.toHaveBeenCalled()
  end()
  await vi.waitFor(() => expect(toHost).toHaveBeenCalledWith('click', 'exit', undefined))
})
