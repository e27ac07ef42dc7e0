/*
 * Drives the update service through a fake plugin and checks toasts, broadcasts and package lists.
 * The plugin answers from two maps, one of current and one of pending packages, which the tests
 * alter. A test starts a run and then calls the functions that the service handed to `syncAll`, as
 * the plugin would. The service keeps its state in module variables, so it is loaded afresh before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { CodePush, MiniAppPackage } from '@/core/device/native'

const associate = vi.hoisted(() => ({ site: '1234', country: 'US', token: 'token' }))
const toast = vi.hoisted(() => vi.fn())
vi.mock('@/core/user', () => ({ user: { getUser: () => associate } }))
vi.mock('@/core/overlays/toastr', () => ({ $kvToastr: { success: toast } }))
vi.mock('@/core/settings', () => ({ settings: { appName: 'Store Inventory' } }))
vi.mock('@/core/text', () => ({ text: (key: string) => key }))

/**
 * The mocked `text` returns its key, so a toast reads as the keys joined by spaces.
 */
const APPLYING = 'updatesAreApplying noWaitOnUpdate systemWillNotify'
const ERROR = 0
const UPDATE_INSTALLED = 1
const UP_TO_DATE = 2

const current = new Map<string, MiniAppPackage>()
const pending = new Map<string, MiniAppPackage>()
const plugin = {
  InstallMode: { ON_NEXT_RESTART: 1 },
  SyncStatus: { ERROR, UPDATE_INSTALLED, UP_TO_DATE },
  MiniAppInstallState: { INSTALL_SUCCESS: 5 },
  // The names come from `current` alone, so a pending package is found only if its name is in
  // `current` too.
  getMiniAppsListPromise: async () => [...current.keys()].map((name) => ({ name })),
  getCurrentPackage: vi.fn<CodePush['getCurrentPackage']>((success, _, name) => success(current.get(name))),
  getPendingPackage: (success, _, name) => success(pending.get(name)),
  syncAll: vi.fn<CodePush['syncAll']>(),
  mergeMiniAppPackages: vi.fn(async () => {}),
  restartApplication: vi.fn(),
} satisfies CodePush

let service: (typeof import('./code-push'))['codePushService']
const announced: boolean[] = []

beforeEach(async () => {
  vi.resetModules()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  announced.length = 0
  window.nativeContainer = { codePush: plugin } as unknown as Window['nativeContainer']
  current.clear()
  pending.clear()
  current.set('Store Inventory', { installState: 5, description: '2.2.4' })
  current.set('Scales', { installState: 5, description: '1.0' })
  current.set('Claims', { installState: 5, description: '3.1' })
  service = (await import('./code-push')).codePushService
  // This import must follow the module reset. Otherwise the listener would belong to another
  // instance of the events module than the one the service broadcasts to.
  const { on } = await import('@/core/events')
  on('CODE_PUSH_STATUS_UPDATE', (applying) => announced.push(applying))
})

/** Starts an update run. Returns the functions by which the plugin reports to the app. */
async function run() {
  await service.checkForUpdate()
  const [onStatus, options, onDownload] = plugin.syncAll.mock.lastCall!
  return {
    options,
    onDownload,
    report: (miniAppName: string, status: number) => onStatus({ miniAppName, status }),
  }
}

/** Waits until all answers of the plugin have arrived. */
const settle = () => new Promise((resolve) => setTimeout(resolve))

test('the device requests the updates of its store, and says when they are applied', async () => {
  const { options, onDownload, report } = await run()
  expect(options).toEqual({ installMode: 1, tags: ['US', '1234US', 'STORE'], iamToken: 'token' })

  onDownload()
  // The second call finds the status unchanged, so there is still only one toast and one
  // broadcast.
  onDownload()
  expect(service.isUpdateInProgress()).toBe(true)
  // A report about a single package doesn't end the run. Only the one for "all" does.
  report('Scales', UPDATE_INSTALLED)
  expect(toast.mock.calls).toEqual([[APPLYING, 10000]])

  report('all', UPDATE_INSTALLED)
  expect(toast.mock.lastCall).toEqual(['updatesHaveApplied', 10000])
  expect(announced).toEqual([true, false])
})

test('before the sign-in, the request names only the kind of device', async () => {
  // Without a site, the country is left out of the tags too, although the associate has one.
  associate.site = ''
  const { options } = await run()
  // The associate object outlives the module reset, so the site is put back for the later tests,
  // before the check can fail.
  associate.site = '1234'
  expect(options.tags).toEqual(['STORE'])
})

test('packages that an earlier run left unmerged are merged, and wait for a restart', async () => {
  const { report } = await run()
  report('all', UP_TO_DATE)
  // The service doesn't wait for its search for unmerged packages, so the test has to let those
  // steps finish before it looks.
  await settle()
  expect(announced).toEqual([])

  current.get('Claims')!.installState = 3
  // The first package asked for is Store Inventory. Its failure counts as "not stuck", and Claims
  // in state 3 still causes the merge.
  plugin.getCurrentPackage.mockImplementationOnce((_, failure) => failure())
  report('all', UP_TO_DATE)
  await settle()
  expect(toast.mock.calls.map(([message]) => message)).toEqual([APPLYING, 'updatesHaveApplied'])

  // Even with every package back in state 5, the merge makes all of them wait for a restart.
  current.get('Claims')!.installState = 5
  const { baseComponent, appList, updateList } = await service.getPackageStatus()
  expect(baseComponent?.pendingInstall).toBe(true)
  expect(appList).toEqual([])
  expect(updateList.map(({ name }) => name)).toEqual(['Claims', 'Scales'])
})

test.each([
  ['a merge fails', () => (current.get('Claims')!.installState = 3)],
  ['nothing is there to merge', () => {}],
])('updates that failed are not reported as installed when %s', async (_, prepare) => {
  // In the first case the merge rejects. In the second, no package is in state 3, so no merge is
  // tried. Both must end the run without the message that updates have applied.
  prepare()
  plugin.mergeMiniAppPackages.mockRejectedValueOnce(new Error('no room'))
  const { onDownload, report } = await run()
  onDownload()
  report('', ERROR)
  await settle()
  expect(toast.mock.calls).toEqual([[APPLYING, 10000]])
  expect(announced).toEqual([true, false])
  current.get('Claims')!.installState = 5
  // The empty list shows that a failed merge doesn't leave the packages marked as waiting for a
  // restart.
  expect((await service.getPackageStatus()).updateList).toEqual([])
})

test('packages are sorted by name, and those that wait for a restart are listed apart', async () => {
  // State 4 is not INSTALL_SUCCESS, so this current package is listed as waiting, with the "v" of
  // current packages. Claims appears in both lists, once with each version.
  current.set('Receiving', { installState: 4, description: '1.2' })
  pending.set('Store Inventory', { installState: 4, description: '2.3.0' })
  pending.set('Claims', { installState: 4, description: '3.2' })
  expect(await service.getPackageStatus()).toEqual({
    baseComponent: { name: 'Store Inventory', version: '2.3.0', pendingInstall: true },
    appList: [
      { name: 'Claims', version: 'v3.1' },
      { name: 'Scales', version: 'v1.0' },
    ],
    updateList: [
      { name: 'Claims', version: '3.2' },
      { name: 'Receiving', version: 'v1.2' },
    ],
  })
})
