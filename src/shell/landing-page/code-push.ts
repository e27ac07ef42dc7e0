/*
 * Runs updates through the native plugin, tells the associate about them, and lists the installed
 * packages. The plugin's callbacks and the merge of leftover packages all report through
 * `changeStatus`, which keeps the toast, the flag and the broadcast in step. Listing is a separate
 * path that asks for the current and the pending version of each package. The two paths meet in
 * `manualMerge`, which a merge sets and the listing reads.
 */
import { appScope } from '@/core/app-scope'
import { codePush, type CodePush, type MiniAppPackage } from '@/core/device/native'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { settings } from '@/core/settings'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'

interface InstalledApp {
  name: string
  /**
   * Current packages other than the app itself have a "v" in front, as in v3.1. Pending packages
   * and the app itself show the bare description.
   */
  version: string
}

/** The packages on this device, as the About screen lists them. */
interface PackageStatus {
  /** The app itself. */
  baseComponent?: InstalledApp & { pendingInstall: boolean }
  /**
   * Current packages that need no restart. One with a pending version is in `updateList` as well.
   */
  appList: InstalledApp[]
  /** Packages that are installed, but need a restart. */
  updateList: InstalledApp[]
}

/** The state of a package that was installed but not merged. It stays in this state until the app merges it. */
const STUCK_BEFORE_MERGE = 3
const TOAST_MS = 10000

/**
 * Only `changeStatus` may write this, because it compares the old value with the new one to drop
 * repeated reports.
 */
let isUpdateApplying = false
/** True after this service has merged packages. All packages need a restart then. */
let manualMerge = false

/** Updates the app's packages over the network. Updates take effect when the app restarts. */
export const codePushService = {
  async checkForUpdate() {
    const plugin = codePush()
    if (!plugin) return
    const { site, country, token } = user.getUser()
    // Site 1234 in the US gives US, 1234US and STORE. A kind of device that is still undefined
    // counts as STORE.
    const tags = [...(site ? [country, `${site}${country}`] : []), appScope.isBYOD ? 'BYOD' : 'STORE']
    try {
      const options = { installMode: plugin.InstallMode.ON_NEXT_RESTART, tags, iamToken: token }
      // The list isn't used here, but if it can't be read, the run ends in the catch block before
      // `syncAll`.
      await plugin.getMiniAppsListPromise()
      plugin.syncAll((report) => hearStatus(plugin, report), options, tellThatUpdatesAreApplying)
    } catch (error) {
      console.error('no update run', error)
    }
  },

  isUpdateInProgress: () => isUpdateApplying,

  /** If reading fails, the list holds the packages that were read before. */
  async getPackageStatus(): Promise<PackageStatus> {
    const status: PackageStatus = { appList: [], updateList: [] }
    const plugin = codePush()
    if (!plugin) return status
    try {
      const apps = await plugin.getMiniAppsListPromise()
      await Promise.all(apps.map(({ name }) => learnOfApp(plugin, name, status)))
      status.appList.sort(byName)
      status.updateList.sort(byName)
    } catch (error) {
      console.error('not every package could be read', error)
    }
    // After a failure, answers still under way go on adding to `status`. The copies keep the
    // caller's lists from changing later.
    return { ...status, appList: [...status.appList], updateList: [...status.updateList] }
  },
}

/**
 * Reports that name a single package match none of these conditions and are ignored.
 */
function hearStatus(plugin: CodePush, { status, miniAppName }: { status: number; miniAppName: string }) {
  const { ERROR, UPDATE_INSTALLED, UP_TO_DATE } = plugin.SyncStatus
  if (miniAppName === '' && status === ERROR) void mergeWhatIsStuck(plugin, endWithoutUpdates)
  if (miniAppName === 'all' && status === UPDATE_INSTALLED) tellThatUpdatesHaveApplied()
  if (miniAppName === 'all' && status === UP_TO_DATE)
    void mergeWhatIsStuck(plugin, tellThatUpdatesHaveApplied)
}

/** Merges packages that an earlier run left unmerged. */
async function mergeWhatIsStuck(plugin: CodePush, whenNoneIs: () => void) {
  manualMerge = false
  try {
    const apps = await plugin.getMiniAppsListPromise()
    // A package that can't be read counts as not stuck, so it doesn't keep the others from being
    // merged.
    const packages = await Promise.all(
      apps.map(({ name }) => currentPackage(plugin, name).catch(() => undefined)),
    )
    if (!packages.some((found) => found?.installState === STUCK_BEFORE_MERGE)) return whenNoneIs()
    manualMerge = true
    // This must come before the merge: if the flag were still false, `changeStatus` would drop the
    // message that updates have applied.
    tellThatUpdatesAreApplying()
    await plugin.mergeMiniAppPackages(() => {})
    tellThatUpdatesHaveApplied()
  } catch (error) {
    console.error('the packages could not be merged', error)
    // Without this, the listing would show every package as waiting for a restart after a merge
    // that failed.
    manualMerge = false
    endWithoutUpdates()
  }
}

const tellThatUpdatesAreApplying = () =>
  changeStatus(true, ['updatesAreApplying', 'noWaitOnUpdate', 'systemWillNotify'])
const tellThatUpdatesHaveApplied = () => changeStatus(false, ['updatesHaveApplied'])
const endWithoutUpdates = () => changeStatus(false, [])

function changeStatus(applying: boolean, message: TextKey[]) {
  // This also keeps a run silent that finds everything up to date: the flag is false already, so
  // nothing is said or broadcast.
  if (applying === isUpdateApplying) return
  const said = message.map((key) => text(key)).join(' ')
  // An empty message list gives an empty string, so a run without updates ends with a broadcast
  // but no toast.
  if (said) $kvToastr.success(said, TOAST_MS)
  isUpdateApplying = applying
  broadcast('CODE_PUSH_STATUS_UPDATE', applying)
}

const learnOfApp = (plugin: CodePush, name: string, status: PackageStatus) =>
  Promise.all([
    currentPackage(plugin, name).then((found) => found && addCurrent(plugin, name, found, status)),
    pendingPackage(plugin, name).then((found) => found && addPending(name, found, status)),
  ])

function addCurrent(
  plugin: CodePush,
  name: string,
  { installState, description }: MiniAppPackage,
  status: PackageStatus,
) {
  // With INSTALL_SUCCESS as 5, a package in state 4 waits. After a merge by this service, one in
  // state 5 waits too.
  const waits = manualMerge || installState !== plugin.MiniAppInstallState.INSTALL_SUCCESS
  if (name !== settings.appName) {
    const list = waits ? status.updateList : status.appList
    list.push({ name, version: `v${description}` })
  } else {
    // A pending version of the app takes precedence, whichever answer comes first.
    status.baseComponent ??= { name, version: description, pendingInstall: waits }
  }
}

function addPending(name: string, { description: version }: MiniAppPackage, status: PackageStatus) {
  // The plain assignment replaces a current version that came first, and `??=` in `addCurrent`
  // keeps a pending one that did.
  if (name === settings.appName) status.baseComponent = { name, version, pendingInstall: true }
  else status.updateList.push({ name, version })
}

/**
 * The plugin may report success without a package. The callers check for that before they add
 * anything.
 */
const currentPackage = (plugin: CodePush, name: string) =>
  new Promise<MiniAppPackage | undefined>((found, failed) => plugin.getCurrentPackage(found, failed, name))

const pendingPackage = (plugin: CodePush, name: string) =>
  new Promise<MiniAppPackage | undefined>((found, failed) => plugin.getPendingPackage(found, failed, name))

/**
 * Compares by character code, so upper case sorts before lower case. Equal names give 0 and keep
 * their order.
 */
const byName = (one: InstalledApp, other: InstalledApp) =>
  one.name < other.name ? -1 : Number(one.name > other.name)

declare module '@/core/events' {
  interface ServiceEvents {
    CODE_PUSH_STATUS_UPDATE: [applying: boolean]
  }
}
