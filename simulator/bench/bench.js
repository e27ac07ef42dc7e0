/**
 * Runs the bench: it shows the app in a frame like a device, sends it scans and keys, and lets the
 * user change the store, set faults and watch the requests. `start` shows the store before it
 * opens the app. After that, controls send their change to the simulator and reopen the app where
 * it has to start anew. `showScreen` and `showRequests` poll twice a second or slightly less
 * often. The form controls and the simulator hold the state, so most functions read it from there
 * when they need it.
 */
const $ = (id) => document.getElementById(id)
/**
 * Looks the frame up at each call, because `openApp` replaces it.
 */
const app = () => document.querySelector('iframe').contentWindow

async function start() {
  const stores = await get('stores')
  // The value of an option is the store's place in the list, by which the handler below finds its
  // record.
  $('store').append(...stores.map(({ name }, place) => new Option(name, place)))
  $('store').onchange = async () => {
    // Each step waits for the one before, so that the app opens only when the simulator has the
    // chosen store.
    await send('POST', 'reset')
    await send('PUT', 'store', stores[$('store').value].record)
    await showStore()
    openApp()
  }
  await showStore()
  openApp()
  showRequests()
  setInterval(showScreen, 500)
}

// The app in its device

function openApp() {
  const standIn = $('stand-in').value
  const address = standIn ? `/?stand-in=${standIn}&ready=${$('ready').value}` : '/'
  // A new frame gives the app a new window, without variables or timers of the run before.
  const frame = document.createElement('iframe')
  // The address has its own "?" and "&", which must be encoded to stay one parameter of the home
  // page.
  frame.src = `home.html?app=${encodeURIComponent(address)}`
  document.querySelector('.device').replaceChildren(frame)
  document.querySelectorAll('[data-for]').forEach((part) => (part.hidden = part.dataset.for !== standIn))
  fit()
  $('device-log').replaceChildren()
}

for (const id of ['stand-in', 'ready']) $(id).onchange = openApp
$('start').onclick = openApp

// The bench and a page of the same origin in the frame share `sessionStorage`. A choice is passed
// on through it, and a change made in the frame comes back as a storage event, which the browser
// sends only to other documents. A removed entry has the new value null and clears the choice.
document.querySelectorAll('[data-device]').forEach((choice) => {
  const name = `device ${choice.dataset.device}`
  sessionStorage.removeItem(name)
  choice.onchange = () => sessionStorage.setItem(name, choice.value)
  addEventListener('storage', ({ key, newValue }) => key === name && (choice.value = newValue ?? ''))
})

addEventListener('message', ({ data }) => data.device && tell(data.device))

function tell(text) {
  const line = document.createElement('li')
  line.textContent = `${new Date().toLocaleTimeString()}  ${text}`
  $('device-log').prepend(line)
}

$('size').onchange = fit
addEventListener('resize', fit)

/** Sizes the device as chosen. On a small screen the whole device shrinks, so that the app keeps its layout. */
function fit() {
  const [width, height] = $('size')
    .value.split(' × ')
    .map((side) => Number(side) + 20)
  const device = document.querySelector('.device')
  // Never enlarges. With a height of 660, a window of 414 and a header of 60, the scale is (414 -
  // 60 - 24) / 660 = 0.5. A transform leaves the layout untouched, so the parent gets the reduced
  // width separately.
  const scale = Math.min(1, (innerHeight - document.querySelector('header').offsetHeight - 24) / height)
  device.style.cssText = `width: ${width}px; height: ${height}px; transform: scale(${scale})`
  device.parentElement.style.width = `${width * scale + 28}px`
}

/** Shows the name that the screen in front has in the code. */
function showScreen() {
  // A hidden screen has no height. Of several visible ones the last in the document counts as the
  // one in front.
  const screens = [...app().document.querySelectorAll('.screen')].filter((screen) => screen.offsetHeight)
  $('screen').textContent = screens.pop()?.dataset.state ?? ''
}

// Scans and keys

function scan(value, type) {
  if (!app().scanner) return tell('The app does not read scans yet')
  if (app().standIn) app().standIn.scan(value, type)
  else app().scanner.scanReceived(value, type)
}

$('scan').onsubmit = (event) => {
  event.preventDefault()
  scan(event.target.value.value, event.target.type.value)
}

$('back').onclick = () => {
  if (app().standIn) app().standIn.press('back')
  else if (app().hardwareKey) app().hardwareKey.keyPressed('back')
}
$('pause').onclick = () => app().standIn.pause()
$('resume').onclick = () => app().standIn.resume()

// The store

async function showStore() {
  const store = await get('store')
  const { associates, user } = store
  $('associate').replaceChildren(
    ...associates.map((one) => {
      const chosen = one.userid === user.userid
      // The last two arguments make the option both the default and the current choice.
      return new Option(`${one.firstName} ${one.lastName} (${one.domain})`, one.userid, chosen, chosen)
    }),
  )
  $('associate').onchange = async () => {
    await send('PUT', 'store', { user: associates.find((one) => one.userid === $('associate').value) })
    if ($('stand-in').value === 'native') tell('Press Resume: the app then finds the new user')
    else openApp()
  }
  $('clock').value = store.clockStatus
  $('items').replaceChildren(
    ...store.items.map((item) => new Option(`${item.description}, ${item.size}`, item.upc)),
  )
  showSamples(await get('samples'))
}

$('clock').onchange = () => send('PUT', 'store', { clockStatus: $('clock').value })

function showSamples(samples) {
  // A set keeps the order of first appearance, so the groups follow the order of the samples.
  const groups = [...new Set(samples.map((sample) => sample.group))]
  $('samples').replaceChildren(
    ...groups.flatMap((group) => {
      const list = make('div', { className: 'samples' })
      const shown = samples.filter((sample) => sample.group === group)
      list.append(...shown.map(sampleButton))
      return [make('h2', { textContent: group }), list]
    }),
  )
}

function sampleButton({ name, hint, value, type }) {
  const button = make('button', { title: `${value}  ${type}`, onclick: () => scan(value, type) })
  button.append(make('b', { textContent: name }), make('small', { textContent: hint }))
  return button
}

// Requests and faults

$('clear').onclick = () => send('DELETE', 'requests')
$('no-faults').onclick = () => send('DELETE', 'faults')
$('fault').onsubmit = (event) => {
  event.preventDefault()
  const { operation, kind, times } = event.target
  // The value of `kind` is JSON, whose members become part of the fault's record beside the
  // operation and the number of times.
  send('POST', 'faults', { operation: operation.value, times: times.value, ...JSON.parse(kind.value) })
}

async function showRequests() {
  // If the simulator can't be reached, both lists are empty and polling goes on. Without the catch
  // the function would end before it sets the next timer.
  const [requests, faults] = await Promise.all([get('requests?last=60'), get('faults')]).catch(() => [[], []])
  $('faults').textContent = faults
    .map(({ operation, times, ...kind }) => `${operation}: ${JSON.stringify(kind)}, ${times} ×`)
    .join('; ')

  const known = new Map([...$('requests').children].map((row) => [row.dataset.key, row]))
  const rows = requests.map((request) => {
    // The state is part of the key, so a row is built anew only when its request moves on, for
    // example from "12 waits" to "12 200". Other rows are used again and stay unfolded if they
    // were. The new row of an answered request takes that over from the waiting one.
    const key = `${request.id} ${stateOf(request)}`
    return known.get(key) ?? requestRow(request, key, known.get(`${request.id} waits`)?.open)
  })
  // Touches the page only if the number of rows changed or a row is new. Replacing them at each
  // poll would disturb someone who is reading or selecting text.
  if (rows.length !== known.size || rows.some((row) => !row.isConnected)) {
    $('requests').replaceChildren(...rows.reverse())
    const operations = [...new Set(requests.map((request) => request.operation))].sort()
    $('operations').replaceChildren(...operations.map((operation) => new Option(operation)))
  }
  // The timer starts after the replies are shown, so slow polls can't overlap as they could with
  // an interval.
  setTimeout(showRequests, 500)
}

/**
 * The order matters: a dropped request counts as such even if it has an answer. A status of 0 is
 * shown as "broken".
 */
const stateOf = ({ answer, dropped }) => (dropped ? 'dropped' : answer ? answer.status || 'broken' : 'waits')

function requestRow(request, key, open = false) {
  const { method, url, headers, body, answer } = request
  const state = stateOf(request)
  // The state is a number or a text. "waits" >= 400 is false, as the text becomes NaN.
  const failed = state === 'dropped' || state === 'broken' || state >= 400
  const row = make('details', { open, className: failed ? 'failed' : state === 'waits' ? 'waiting' : '' })
  row.dataset.key = key
  const summary = make('summary')
  summary.append(
    make('span', { className: 'status', textContent: state }),
    make('b', { textContent: nameOf(url), title: url }),
    make('span', { className: 'quiet', textContent: method }),
  )
  row.append(summary)
  if (failed && answer)
    summary.append(make('span', { className: 'reason', textContent: answer.body.slice(0, 300) }))
  const lines = Object.entries(headers)
    .filter(([name]) => !browsersOwn.test(name))
    .map(([name, value]) => `${name}: ${value}`)
  row.append(make('pre', { textContent: [`${method} ${url}`, ...lines, '', readable(body)].join('\n') }))
  if (answer) row.append(make('pre', { textContent: readable(answer.body) }))
  return row
}

/** The end of the address, from its last word: numbers and codes behind it are data, as in "entry/US/1234". */
function nameOf(url) {
  const parts = url.split(/[?#]/)[0].split('/').filter(Boolean)
  // A word has a lower-case letter and no digit. In "/services/entry/US/1234" the search from the
  // end skips "1234" and "US" and finds "entry" at 2, so the slice starts at 4 - 1 - 2 = 1 and
  // gives "entry/US/1234".
  const wordsFromEnd = [...parts].reverse().findIndex((part) => /^\D*[a-z]\D*$/.test(part))
  return parts.slice(parts.length - 1 - wordsFromEnd).join('/')
}

/** Headers that the browser adds, which say nothing about the app. */
const browsersOwn = /^(sec-|accept-|user-agent|connection|host|origin|referer|content-length|priority)/

/** Puts each member or element of a request or reply on its own line. */
function readable(text) {
  // Breaks only where nothing but white space lies between two tags, so texts within elements stay
  // unchanged.
  if (text.startsWith('<')) return text.replace(/>\s*</g, '>\n<')
  try {
    // Text that is no JSON, such as an empty body, makes `parse` throw and is shown as it is.
    return JSON.stringify(JSON.parse(text), null, 2)
  } catch {
    return text
  }
}

// Helpers

const make = (tag, members = {}) => Object.assign(document.createElement(tag), members)
const get = async (path) => (await fetch(path)).json()

/**
 * Without a record no body is sent. A refusal is shown but not thrown, so callers go on with their
 * next step.
 */
async function send(method, path, record) {
  const answer = await fetch(path, { method, body: record && JSON.stringify(record) })
  if (!answer.ok) alert(await answer.text())
}

// Stands last because `start` needs helpers such as `get`, and a `const` can't be used before its
// line has run.
start()
