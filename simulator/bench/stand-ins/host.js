// Stands in for the host container `Halyard` around the app. It signals that the app may start, hands over the user,
// passes on keys and scans, plays sounds and closes the app. `?ready=6000` delays the start by six seconds.
;(() => {
  const userAgent = navigator.userAgent + ' Halyard'
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent })

  const options = new URLSearchParams(location.search)
  const tell = (text) =>
    parent === window ? console.info(text) : parent.postMessage({ device: text }, location.origin)
  let reportsKeys = false

  const answers = {
    async getUserInfo() {
      const { user } = await (await fetch('/DevUser/components/dev-user.json')).json()
      window.setUserDetails({
        USER_ID: user.userid,
        USER_PASSWORD: user.password,
        authParam_SiteId: user.site,
        authParam_Country: user.country,
        authParam_Format: user.domain,
        authParam_Language: navigator.language,
      })
    },
    startHandlingHardwareKeys: () => (reportsKeys = true),
    btnScan: () => tell('The camera is open: tap a barcode'),
    startPictureCapture: () => window.camera.pictureCaptured('data:image/gif;base64,R0lGODlhAQABAAAAACw='),
    playSound: (path) =>
      new Audio(path.replace('/resources/', '/')).play().catch(() => tell(`There is no ${path}`)),
    exit: () => location.replace('/simulator/home.html'),
  }

  window.sendHALYARDevent = (kind, event, data) => {
    tell(`The host hears "${event}"${data === undefined ? '' : ` ${JSON.stringify(data)}`}`)
    setTimeout(() => answers[event]?.(data))
  }

  window.standIn = {
    scan: (value, type) => window.scanner.scanReceived(value, type),
    press: (key) =>
      reportsKeys ? window.hardwareKey.keyPressed(key) : tell('The app has not asked for keys yet'),
  }

  setTimeout(
    () => {
      tell('The host is ready')
      window.halyard_ready()
    },
    Number(options.get('ready') ?? 800),
  )
})()
