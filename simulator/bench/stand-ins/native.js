// Stands in for the native container on a personal device, with its plugins for scanner, single sign-on, code-push
// and device. The bench chooses through the session storage which of them the device has: see `has`.
;(() => {
  // Inside a frame, messages go to the embedding page, limited to the same origin. Opened
  // directly, the page is its own parent, so they go to the console.
  const tell = (text) =>
    parent === window ? console.info(text) : parent.postMessage({ device: text }, location.origin)
  // Gives the stored word, or null if the bench set none, so callers compare with exact words.
  // `device update` moves from `waiting` to `installed` to `done`, and as session storage it
  // outlives the reload in `restartApplication`.
  const has = (name) => sessionStorage.getItem(`device ${name}`)
  const fire = (name) => document.dispatchEvent(new Event(name))
  const signedIn = async () => (await (await fetch('/DevUser/components/dev-user.json')).json()).user

  const scanners = ['Camera Scanner', '2D Barcode Imager']
  let reads = true
  // Does nothing until the app opens its message channel: `exec` then puts the app's callback
  // here, and scans before that are lost.
  let report = () => {}
  let cameraScan

  const services = {
    KVBarcodeScanner: {
      getScannerList: () => scanners,
      setScanner(name) {
        // The thrown text reaches the app through the error callback, because `exec` catches it.
        if (!scanners.includes(name)) throw `There is no scanner ${name}`
        tell(`The scanner is "${name}"`)
      },
      enable: () => void (reads = true),
      disable: () => void (reads = false),
      startScan() {
        tell('The camera is open: tap a barcode')
        // Reports a timeout after 15 seconds unless `standIn.scan` clears the timer first.
        cameraScan = setTimeout(() => report({ event: 'cameraScannerTimedOut' }), 15000)
      },
    },
    'KV-SSO': {
      async getUser() {
        const { userid, site, country, domain, token, language } = await signedIn()
        return { userId: userid, siteId: site, countryCode: country, domain, subDomain: '', token, language }
      },
      async signOutUser() {
        const { userid } = await signedIn()
        const { associates } = await (await fetch('/simulator/store')).json()
        // Picks the next associate and wraps round: with three associates and the last one signed
        // in, (2 + 1) % 3 gives 0, the first. A user who is not in the list gives -1 + 1, also the
        // first.
        const next =
          associates[(associates.findIndex((one) => one.userid === userid) + 1) % associates.length]
        const user = has('successor') === 'nobody' ? { token: '' } : next
        // Must finish before the call succeeds, so that a `getUser` sent afterwards reads the
        // successor.
        await fetch('/simulator/store', { method: 'PUT', body: JSON.stringify({ user }) })
        tell(
          user.userid
            ? `${userid} signed out, ${user.userid} signed in`
            : `${userid} signed out, nobody signed in`,
        )
      },
    },
  }

  async function exec(success, error, service, action, args) {
    // The callback is kept rather than answered once, since `report` calls it again for later
    // scanner events.
    if (action === 'setMessageChannel') return void (report = success)
    try {
      // An unknown service or action throws here too, so the app gets an error callback instead of
      // an unhandled rejection.
      success(await services[service][action](...args))
    } catch (reason) {
      error(String(reason))
    }
  }

  // `now` is worked out once per page load, so a new version shows only after a reload.
  const update = { name: 'Store Inventory', now: has('update') === 'done' ? '2.2.5' : '2.2.4', next: '2.2.5' }
  const codePush = {
    InstallMode: { ON_NEXT_RESTART: 1 },
    SyncStatus: { UP_TO_DATE: 0, UPDATE_INSTALLED: 1, ERROR: 3 },
    MiniAppInstallState: { INSTALL_SUCCESS: 5 },
    getMiniAppsListPromise: async () => [{ name: update.name }, { name: 'Claims' }, { name: 'Receiving' }],
    getCurrentPackage: (success, error, app) =>
      success({
        installState: app === update.name && has('update') === 'stuck' ? 3 : 5,
        description: update.now,
      }),
    getPendingPackage: (success, error, app) =>
      success(
        app === update.name && has('update') === 'installed' ? { description: update.next } : undefined,
      ),
    syncAll(onStatus, { tags }, onDownload) {
      tell(`Updates are asked for ${tags.join(', ')}`)
      // Only `waiting` leads to a download, which counts as installed after four seconds. Any
      // other state is reported as up to date, still asynchronously.
      if (has('update') !== 'waiting') {
        return void setTimeout(() => onStatus({ status: codePush.SyncStatus.UP_TO_DATE, miniAppName: 'all' }))
      }
      onDownload()
      setTimeout(() => {
        sessionStorage.setItem('device update', 'installed')
        onStatus({ status: codePush.SyncStatus.UPDATE_INSTALLED, miniAppName: 'all' })
      }, 4000)
    },
    async mergeMiniAppPackages() {
      await new Promise((done) => setTimeout(done, 2000))
      sessionStorage.removeItem('device update')
    },
    restartApplication() {
      // Must be stored before the reload, because the next load derives `update.now` from it.
      if (has('update') === 'installed') sessionStorage.setItem('device update', 'done')
      location.reload()
    },
  }

  window.nativeContainer = {
    exec,
    services: Object.keys(services),
    channelReady: false,
    deviceReady: false,
    device: {
      container: '7.1',
      platform: 'Android',
      version: '7.1.2',
      model: 'Simulated scanner',
      manufacturer: 'Simulator',
      uuid: 'simulated-device',
      serial: 'SIM-0001',
      isVirtual: true,
    },
    keyboard: { show() {}, hide() {} },
    media: {
      play(path, success, error) {
        tell(`Plays ${path}`)
        new Audio(path.replace('file:///android_asset/www/', '/')).play().then(success, error)
      },
    },
    appLauncher: {
      canLaunch: (app, yes, no) => (has('apps') === 'none' ? no() : yes()),
      launch(app, success) {
        tell(`Launches ${app.packageName}`)
        success()
      },
    },
    appAvailability: { check: (app, yes, no) => (has('apps') === 'none' ? no() : yes()) },
    codePush,
  }

  const open = window.open
  // Other targets go to the saved function, called on `window` because browsers reject it on
  // another object.
  window.open = (url, target, ...rest) =>
    target === '_system' ? void tell(`The system opens ${url}`) : open.call(window, url, target, ...rest)

  window.standIn = {
    scan(value, type) {
      // Cleared even while reading is disabled, so that no timeout follows a scan.
      clearTimeout(cameraScan)
      if (reads) report({ event: 'scanned', scanData: { value, type } })
    },
    press: () => fire('backbutton'),
    pause: () => fire('pause'),
    resume: () => fire('resume'),
  }

  const start = (name, flag, delay) =>
    setTimeout(() => {
      // The flag is set before the event fires, so a listener that checks it finds it true, and
      // code that starts too late for the event can still read it.
      window.nativeContainer[flag] = true
      fire(name)
    }, delay)
  start('channelready', 'channelReady', 100)
  start('deviceready', 'deviceReady', 300)
})()
