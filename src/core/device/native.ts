/**
 * What the native container offers when the app runs standalone on a device. It is missing in a browser and in the host
 * container. Its optional parts may be missing on any device.
 */
export interface NativeContainer {
  /** Runs one action of a native service. `success` may be called several times. */
  exec(
    success: (...results: any[]) => void,
    error: Callback | undefined,
    service: string,
    action: string,
    args: unknown[],
  ): void
  /** The native services behind `exec`, such as "KVBarcodeScanner" and "KV-SSO". */
  services: readonly string[]
  /** Both become true with the document event of the same name: "channelready" and "deviceready". */
  channelReady?: boolean
  deviceReady?: boolean

  device?: {
    /** The container's own version. */
    container: string
    platform: string
    version: string
    model: string
    manufacturer: string
    uuid: string
    serial: string
    isVirtual: boolean
  }
  keyboard?: { show(): void; hide(): void }
  /** Plays a file once. */
  media?: { play(path: string, success: Callback, error: Callback): void }
  /** Both functions call `success` for yes and `error` for no. */
  appLauncher?: {
    canLaunch(app: { packageName: string }, success: Callback, error: Callback): void
    launch(app: { packageName: string }, success: Callback, error: Callback): void
  }
  /** Calls `success` for yes and `error` for no. `app` is a URL scheme on iOS, a package id on other platforms. */
  appAvailability?: { check(app: string, success: Callback, error: Callback): void }
  codePush?: CodePush
}

type Callback = (value?: unknown) => void

export interface MiniAppPackage {
  installState: number
  description: string
}

export interface CodePush {
  InstallMode: { ON_NEXT_RESTART: number }
  SyncStatus: { UPDATE_INSTALLED: number; UP_TO_DATE: number; ERROR: number }
  MiniAppInstallState: { INSTALL_SUCCESS: number }
  getMiniAppsListPromise(): Promise<{ name: string }[]>
  getCurrentPackage(success: (found?: MiniAppPackage) => void, error: Callback, app: string): void
  getPendingPackage(success: (found?: MiniAppPackage) => void, error: Callback, app: string): void
  syncAll(
    onStatus: (report: { status: number; miniAppName: string }) => void,
    options: { installMode: number; tags: string[]; iamToken: string },
    onDownload: () => void,
  ): void
  mergeMiniAppPackages(onProgress: () => void): Promise<void>
  restartApplication(): void
}

declare global {
  interface Window {
    nativeContainer?: NativeContainer
  }
}

export const native = () => window.nativeContainer

export const deviceDetails = () => native()?.device
export const codePush = () => native()?.codePush

/**
 * The container's document events: "channelready" when commands can be sent, "deviceready" when every plugin is up,
 * "resume" each time the app comes back to the front, "backbutton" for the platform's back button.
 */
export const onChannelReady = (run: () => void) => runAt('channelready', run, native()?.channelReady)
export const onDeviceReady = (run: () => void) => runAt('deviceready', run, native()?.deviceReady)

/** The lock, the updates and the like wait until every plugin is up. Without a native container there are none. */
export const onPlatformReady = (run: () => void) => (native() ? onDeviceReady(run) : run())

const LONGEST_WAIT_MS = 5000

/** Resolve when commands can be sent, and when every plugin is up. A container that never says so isn't waited for. */
export const untilChannelReady = () => until(onChannelReady, onDeviceReady)
export const untilDeviceReady = () => until(onDeviceReady)

const until = (...signals: ((run: () => void) => void)[]) =>
  new Promise<void>((resolve) => {
    if (!native()) return resolve()
    const timer = setTimeout(() => {
      console.warn('the native container doesn’t say when it is ready')
      resolve()
    }, LONGEST_WAIT_MS)
    const go = () => {
      clearTimeout(timer)
      resolve()
    }
    for (const signal of signals) signal(go)
  })

/** Runs once. A container that doesn't keep the state may have fired the event before the app could hear it. */
function runAt(event: string, run: () => void, past?: boolean) {
  if (past) return run()
  const timer = native() && past === undefined ? setTimeout(go, LONGEST_WAIT_MS) : undefined
  document.addEventListener(event, go, { once: true })
  function go() {
    clearTimeout(timer)
    document.removeEventListener(event, go)
    run()
  }
}

/** Tells the page about news from a plugin, by a document event. The fields become properties of the event. */
export function fireDocumentEvent(name: string, fields: object = {}) {
  document.dispatchEvent(Object.assign(new Event(name), fields))
}
