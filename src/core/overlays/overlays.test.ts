/*
 * Drives dialogs, menus, waits, toasts, the scanner and the back key together on one page, and
 * judges them by what an associate would notice: what is drawn, whether a scan gets through, and
 * whether the shell goes back. Calls to the device and to the log go to mocks. Scans and back key
 * presses that get through land in two shared lists. After each test, a common check requires that
 * no layer or wait is drawn and that a scan is accepted, so a test must end whatever it has opened
 * or held. Toasts are not part of that check.
 */
import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { LoggingServices } from '@/back-end/operations/logging'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopover } from '@/kit/dialogs/basic-popover'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvModal } from '@/kit/dialogs/modal'
import OptionsMenu from '@/kit/dialogs/options-menu.vue'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { addScreen, show, tap } from '@/tests/test-kit'
import { hardwareKey } from '../device/hardware-key'
import { scanner } from '../device/scanner'
import { on } from '../events'
import { markup } from '../markup'
import { $kvServiceManager, AbortHandle } from '../requests-under-way'
import type { Screen } from '../screens/screen'
import { screens } from '../screens/screens'
import { closeLayers, layers, topLayer } from './layers'
import { $oruLoading } from './loading'
import { $kvToastr } from './toastr'

const host = vi.fn()
const logged = vi.spyOn(LoggingServices, 'LogEvent').mockImplementation(() => {})
/**
 * The listeners from `beforeAll` write to these two lists during the whole run, so the lists are
 * emptied in place and never replaced.
 */
const scans: unknown[] = []
const keys: string[] = []
const chosen = vi.fn()
const rowMenu = { item: 'the item', indx: 3, menu: [{ desc: 'Delete', onTap: chosen }] }
/**
 * Read each time one of the added screens is entered, so a test can still switch it on after the
 * screens have been registered.
 */
let refusesScans = false
const page = document.body

beforeAll(() => {
  Object.assign(window, { sendHALYARDevent: host })
  on('scanned', (value) => scans.push(value))
  // Records a press that no layer or change has taken. An empty list after a press therefore means
  // that the press stopped at an overlay.
  on('backKeyPressed', () => keys.push('the shell goes back'))
  const controller = (screen: Screen) => screen.onBeforeEnter(() => refusesScans && scanner.disable())
  for (const state of ['about', 'settings', 'languages'] as const) addScreen(state, { controller })
})

beforeEach(() => show(() => h('div', { class: 'screen' }, h(OptionsMenu, rowMenu))))

// The order matters. Real timers come back first, because `aMoment` would never resolve on faked
// ones. The scan comes before the lists are emptied, because it adds an entry itself.
// `clearAllMocks` forgets calls but keeps implementations, so the log stays silent, and what a
// test has given `chosen` to do also stays.
afterEach(async () => {
  vi.useRealTimers()
  await aMoment()
  const left = page.querySelector('.layer, .waiting')
  expect(left).toBeNull()
  expect(scan()).toBe('accepted')
  scans.length = keys.length = 0
  vi.clearAllMocks()
})

const refusal = ['click', 'playSound', '/resources/ORU_Mobile/audio/beep_error.mp3']

/**
 * Scans a barcode and tells whether it reached the listener, judged by whether `scans` has grown
 * by the time `scanReceived` returns. A refused scan must cause exactly one call to the host, the
 * error sound, which is why earlier calls are cleared first. An accepted one arrives without its
 * last digit: 012345678905 becomes 01234567890.
 */
function scan() {
  const before = scans.length
  host.mockClear()
  scanner.scanReceived('012345678905', 'LABEL-TYPE-UPCA')
  if (scans.length === before) {
    expect(host.mock.calls).toEqual([refusal])
    return 'refused'
  }
  expect(scans[before]).toBe('01234567890')
  return 'accepted'
}

it('refuses scans while the app waits, and cancels the request on "Cancel"', async () => {
  const call = new AbortHandle()
  $kvServiceManager.add(call)
  $oruLoading.show()
  // The second `show` replaces the shared wait of the first, so a single "Cancel" or `hide` is
  // enough for both.
  $oruLoading.show()
  expect(scan()).toBe('refused')
  await tap('Cancel')
  expect(call.aborted).toBe(true)
  await aMoment()
  expect(page.querySelector('.waiting')).toBeNull()
  // Scans are refused until the screen has noticed that its call was cancelled and calls `hide`.
  expect(scan()).toBe('refused')
  $kvServiceManager.remove(call)
  $oruLoading.hide()

  $oruLoading.showNoCancel()
  expect(scan()).toBe('accepted')
  await nextTick()
  // The exact text also proves that there is no "Cancel" button, because its label would be part
  // of it.
  expect(page.querySelector('.waiting')!.textContent!.trim()).toBe('Loading')
  $oruLoading.hide()
})

it('does not draw the waiting overlay anew if one wait follows another at once', async () => {
  $oruLoading.show()
  await nextTick()
  const shown = page.querySelector('.waiting')
  $oruLoading.hide()
  // `nextTick` resolves before any timer runs, so the ended wait is still in sight here. Awaiting
  // `aMoment` instead would let it disappear, and the next wait would get a new element.
  await nextTick()
  const next = $oruLoading.during(aMoment())
  await nextTick()
  expect(page.querySelector('.waiting')).toBe(shown)
  await next
})

it('does not cover an open question while a link or "Exit" waits for the change that depends on it', async () => {
  const question = $kvAdvPopup.show({ msg: 'Count again?' })
  // The change ends only when the question is answered. If `whenChanged` opened a wait now, that
  // wait would be newer than the question and lie on top of it, and neither could ever end.
  void $oruLoading.quietly(Promise.resolve(question))
  const whenChanged = $oruLoading.whenChanged()
  await nextTick()
  expect(topLayer()!.isWait).toBeFalsy()
  await tap('OK')
  await whenChanged
})

it('waits for all steps of a change', async () => {
  const ended: number[] = []
  // Between the two steps, no call is under way for an instant. `whenChanged` lets one more turn
  // pass after a call has settled, so step 2 is listed before it looks again. Without that turn it
  // could return after step 1.
  async function change() {
    for (const step of [1, 2]) {
      await $oruLoading.during(aMoment(), { isChange: true })
      ended.push(step)
    }
  }
  void change()
  await $oruLoading.whenChanged()
  expect(ended).toEqual([1, 2])
})

it('ignores the back key during a change that must not be cancelled', async () => {
  let end!: () => void
  const change = new Promise<void>((resolve) => (end = resolve))
  // `isChange` is not given, so it follows from `canCancel: false` and becomes true. That is what
  // makes the wait take the back key.
  const wait = $oruLoading.during(change, { canCancel: false })
  hardwareKey.keyPressed('back')
  expect(keys).toEqual([])
  end()
  await wait
  hardwareKey.keyPressed('back')
  expect(keys).toEqual(['the shell goes back'])
})

it('refuses scans until the last of two popups is answered', async () => {
  const answers: string[] = []
  $kvBasicPopup.show({ msg: 'first', onTap: () => answers.push('first') })
  $kvAdvPopup.show({ msg: 'second', rightText: 'Yes', rightTap: () => answers.push('second') })
  await tap('Yes')
  expect(scan()).toBe('refused')
  $oruLoading.show()
  // Now the wait refuses scans as well. When "OK" closes the first popup beneath it, scans must
  // stay refused until `hide`.
  await tap('OK')
  expect(scan()).toBe('refused')
  $oruLoading.hide()
  expect(answers).toEqual(['second', 'first'])
})

it('closes one layer with each press of the back key, and then leaves the screen', async () => {
  const popups = ['first', 'second'].map((msg) => $kvBasicPopup.show({ msg }))
  hardwareKey.keyPressed('back')
  // A popup that is closed without a button resolves to undefined. The second popup is on top, so
  // the first press belongs to it.
  expect(await popups[1]).toBeUndefined()
  expect(scan()).toBe('refused')
  hardwareKey.keyPressed('back')
  expect(await popups[0]).toBeUndefined()
  expect(keys).toHaveLength(0)
  hardwareKey.keyPressed('back')
  expect(keys).toHaveLength(1)
})

it('keeps a form open while its input is not valid', async () => {
  const name = ref('')
  const Form = defineComponent(() => () => h('i', `name: ${name.value}`))
  const popup = $kvTemplatePopup.show({
    content: { component: Form },
    // With an empty name, the prevented event keeps the popup open. With "A12", the handler
    // returns the name, and that becomes the popup's answer.
    rightTap: (event) => name.value || event.preventDefault(),
  })
  await tap('OK')
  expect(page.querySelector('.dialog')!.textContent).toContain('name: ')
  expect(scan()).toBe('accepted')
  name.value = 'A12'
  await tap('OK')
  expect(await popup).toBe('A12')

  const closesByItself = $kvTemplatePopup.show({
    content: { component: Form },
    holdsScans: true,
    // The event is always prevented, so the popup can only close through its own `close`. The
    // first tap finds "A12", leaves the popup open and empties the name. The second tap finds the
    // empty name and closes it.
    rightTap(event) {
      event.preventDefault()
      if (!name.value) closesByItself.close()
      name.value = ''
    },
  })
  await tap('OK')
  expect(scan()).toBe('refused')
  await tap('OK')
})

it('closes a modal with the back key, without its action, and then goes back', async () => {
  const action = vi.fn()
  $kvModal.start({ title: 'Pick', content: 'How many?', leftBtnAction: action })
  expect(scan()).toBe('refused')
  hardwareKey.keyPressed('back')
  expect(scan()).toBe('accepted')
  expect(keys).toHaveLength(0)
  hardwareKey.keyPressed('back')
  expect(keys).toHaveLength(1)
  expect(action).not.toHaveBeenCalled()
  expect(logged).not.toHaveBeenCalled()
})

it('logs each button press of a modal, which stays open while its action throws', async () => {
  let quantity = 0
  $kvModal.start({
    title: 'Pick',
    content: 'How many?',
    hasTwoButtons: true,
    rightBtnText: 'PICK',
    rightBtnAction() {
      if (!quantity) throw new Error('no quantity')
    },
    metaData: { upc: '1' },
  })
  await tap('PICK')
  // The refused scan shows that the modal is still open after its action has thrown. The second
  // tap succeeds and closes it. Both presses are logged alike, so a failed action doesn't cost the
  // log entry.
  expect(scan()).toBe('refused')
  quantity = 1
  await tap('PICK')
  const press = {
    appSection: 'Widgets and Components',
    title: 'Pick',
    buttonText: 'PICK',
    version: '2.2.4',
    metaData: { upc: '1' },
  }
  expect(logged.mock.calls).toEqual([[press], [press]])
})

it('closes a modal after a time, by a scan, or by a tap if it has no buttons', async () => {
  vi.useFakeTimers()
  const action = vi.fn()
  $kvModal.start({ title: 'Clock in', content: '', autoCloseTimeout: 15000, autoCloseAction: action })
  vi.advanceTimersByTime(14999)
  expect(action).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(action).toHaveBeenCalledOnce()
  expect(logged.mock.calls[0]![0]).toMatchObject({ buttonText: 'No button clicked' })

  $kvModal.start({ title: 'Next', content: '', shouldEnableScanner: true, scanToClose: true })
  expect(scan()).toBe('accepted')
  expect(topLayer()).toBeUndefined()

  $kvModal.start({ title: 'Printing', content: 'Tap to go on', hasNoButtons: true })
  // Vue's `nextTick` rests on promises, not on timers, so the page is drawn even while the timers
  // are faked.
  await nextTick()
  expect(page.querySelector('.dialog button')).toBeNull()
  page.querySelector<HTMLElement>('.dialog')!.click()
  // The single entry comes from the modal that closed after its time. Closing by a scan or by a
  // tap on the dialog adds none.
  expect(logged).toHaveBeenCalledOnce()
})

it.each([
  ['gives the focus back to the field below', () => {}, 'INPUT'],
  ['leaves the field of the former item after a scan', () => scanner.scanReceived('7', ''), 'BODY'],
])('a question that closes %s', async (_, happen, focused) => {
  // The field has the focus before the question opens, so that is the element to return to. A scan
  // makes the guard forget it, and the focus then falls to the body when the question goes. The
  // question must let scans through, or the second case would test nothing.
  page.appendChild(document.createElement('input')).focus()
  const question = $kvModal.start({ title: 'Pick', content: 'Beans', shouldEnableScanner: true })
  await nextTick()
  happen()
  question.cleanup()
  await nextTick()
  expect(document.activeElement!.tagName).toBe(focused)
})

it('closes a modal that was opened from a menu with the back key', async () => {
  const open = () => $kvModal.start({ title: 'Add Bin', content: '' })
  // The option's `onTap` doesn't open the modal but returns the function that does. The single
  // layer after the tap shows that the menu has gone and the modal has come.
  $kvContextMenu.showContextMenu({ menuOptions: [{ desc: 'Add Bin', onTap: () => open }] })
  await tap('Add Bin')
  expect(page.querySelectorAll('.layer')).toHaveLength(1)
  hardwareKey.keyPressed('back')
  expect(keys).toHaveLength(0)

  $kvContextMenu.showContextMenu({ menuOptions: [] })
  hardwareKey.keyPressed('back')
  hardwareKey.keyPressed('back')
  expect(keys).toHaveLength(1)
})

it('refuses scans while a row’s menu is open, and while its option asks', async () => {
  await tap('More')
  // A request that ends meanwhile must not let scans in.
  $oruLoading.show()
  $oruLoading.hide()
  expect(scan()).toBe('refused')
  page.querySelector<HTMLElement>('.popover')!.click()
  expect(scan()).toBe('accepted')

  await tap('More')
  chosen.mockImplementation(() => $kvBasicPopup.show({ msg: 'Sure?' }))
  await tap('Delete')
  // The option gets the row's item and index, the event and its own label, in this order.
  expect(chosen.mock.calls[0]).toEqual(['the item', 3, expect.any(Event), 'Delete'])
  expect(scan()).toBe('refused')
  await tap('OK')
})

/**
 * Lets one turn of the timers pass. Timers of zero delay that were set earlier have then run, such
 * as the one that marks a layer as seen and the one that drops an ended wait.
 */
const aMoment = () => new Promise((resolve) => setTimeout(resolve))
const modal = () => $kvModal.start({ title: 'Clock in', content: '' })

// The last two columns tell whether the back key closes the layer, and whether another screen does.
it.each([
  ['a popup', () => void $kvBasicPopup.show({ msg: 'Error' }), true, true],
  ['a modal', () => void modal(), true, false],
  ['a context menu', () => $kvContextMenu.showContextMenu({ menuOptions: [] }), true, true],
  ['a row’s menu', () => tap('More'), true, true],
  ['a search bar', () => void $kvSearchBar.showSearchBar(), true, true],
  ['a wait', () => void $oruLoading.during(new Promise(() => {})), false, true],
])('%s closes with the back key, with its screen, or with both', async (_, open, ...expected) => {
  const ways = [
    () => hardwareKey.keyPressed('back'),
    () => screens.go(screens.front?.state === 'about' ? 'settings' : 'about'),
  ]
  // Each way gets a newly opened layer. The moment before closing is needed because a layer that
  // isn't seen yet survives a change of screen, and `closeLayers` skips it too. `closeLayers` ends
  // what the way has left open, such as the modal after a change of screen.
  for (const [index, close] of ways.entries()) {
    await open()
    await aMoment()
    await close()
    expect(!topLayer(), `${close}`).toBe(expected[index])
    // One press reaches the shell in a single case: the back key on a wait that changes nothing.
    expect(keys).toHaveLength(index === 0 && !expected[0] ? 1 : 0)
    keys.length = 0
    closeLayers()
  }
  // A layer that fades out is closed at once but stays in `layers` until its fade is over.
  await vi.waitFor(() => expect(layers).toHaveLength(0))
})

it('takes tips and fading toasts away with their screen, but not what was done there', async () => {
  const goOn = () => screens.go(screens.front?.state === 'about' ? 'settings' : 'about')
  const count = () => page.querySelectorAll('.toast').length
  $kvToastr.error('Invalid Qty')
  $kvToastr.info('Scan an item')
  await nextTick()
  // The error is already fading, because the tip has replaced it, but it is still drawn and
  // counts.
  expect(count()).toBe(2)
  await goOn()
  await nextTick()
  expect(count()).toBe(0)
  $kvToastr.success('Saved')
  await goOn()
  await nextTick()
  expect(count()).toBe(1)
  $kvToastr.remove()
})

it('keeps a dialog open that appears just before the next screen, and lets that screen refuse scans', async () => {
  await tap('More')
  await aMoment()
  refusesScans = true
  // The menu has been seen, so it closes with its screen. This popup has not, so it moves on to
  // the next one. It lets scans through, so the refusal below comes from the new screen, and
  // closing the menu must not undo it.
  const reason = $kvTemplatePopup.show({ content: { component: () => null } })
  await screens.go('languages')
  await aMoment()
  expect(layers).toHaveLength(1)
  expect(scan()).toBe('refused')
  scanner.enable()
  reason.close()
})

it('takes scans again only when everything that holds them has closed', async () => {
  const release = scanner.hold()
  const dialog = modal()
  const popup = $kvBasicPopup.show({ msg: 'Error' })
  // Three holds are in force: `release`, the modal and the popup. The first three calls remove
  // none of them. The second `popup.close` must do nothing, or it would use up another's hold.
  // After `release`, the modal's hold is left. The functions are called without their object, so
  // they can't rely on `this`.
  for (const end of [
    scanner.enable,
    () => scanner.unblock('popup'),
    $oruLoading.hide,
    popup.close,
    popup.close,
    release,
  ]) {
    expect(scan()).toBe('refused')
    end()
  }
  expect(scan()).toBe('refused')
  dialog.cleanup()
})

it('closes one of two modals with each press of the back key', () => {
  modal()
  modal()
  // Two modals leave 1, then 0, and the third press goes to the shell. `layers` also lists layers
  // that are fading, so a modal has to be removed at once.
  for (const left of [1, 0, 0]) {
    hardwareKey.keyPressed('back')
    expect(layers).toHaveLength(left)
  }
  expect(keys).toHaveLength(1)
})

it('hides a wait under a later question, and closes only the wait that has ended', async () => {
  let arrive = () => {}
  const first = $oruLoading.during(new Promise<void>((resolve) => (arrive = resolve)))
  const second = $oruLoading.during(aMoment())
  const question = $kvAdvPopup.show({ msg: 'Leave?' })
  await nextTick()
  expect(page.querySelector('.waiting')).toBeNull()
  question.close()
  // `hide` ends a shared wait, and there is none here. The waits of `during` end with their own
  // calls, so the first one must come back into sight.
  $oruLoading.hide()
  await second
  await nextTick()
  expect(page.querySelector('.waiting')).not.toBeNull()
  expect(scan()).toBe('refused')
  arrive()
  await first
})

it('shows text from outside as plain text, never as HTML', async () => {
  const evil = '<img src=x onerror=alert(1)> MAC & CHEESE'
  // The value is escaped by `markup`, but the markup around it holds a script, a frame and a
  // handler. None of them may reach the page, and the script's text must not show up in
  // `textContent` either.
  const own = markup`<b onclick="alert(1)">${evil}</b><script>alert(1)</script><iframe></iframe>`
  const places = async (shown: string | typeof own) => {
    $kvToastr.success(shown, '5000')
    $kvBasicPopup.show({ title: shown, msg: shown })
    const modal = $kvModal.start({ title: evil, content: shown })
    $kvBasicPopover.showPopOver({ content: shown }, { target: page } as unknown as Event)
    await nextTick()
    // The popup is the first layer and the modal the second. These places depend on that order, so
    // all overlays must be closed before the next round.
    const found = [
      '.toast > .grow',
      '.dialog h2',
      '.said',
      '.layer:nth-child(2) h2',
      '.layer:nth-child(2) .said',
      '.popover',
    ]
    expect(found.map((place) => page.querySelector(place)!.textContent)).toEqual(found.map(() => evil))
    expect(
      page.querySelector('.overlays img, .overlays script, .overlays iframe, .overlays [onclick]'),
    ).toBeNull()
    $kvBasicPopover.hidePopOver()
    modal.cleanup()
    hardwareKey.keyPressed('back')
    $kvToastr.remove()
  }
  await places(evil)
  await places(own)
})

it('shows one toast at a time, for as long as asked', async () => {
  vi.useFakeTimers()
  const shown = () =>
    [...page.querySelectorAll('.toast:not(.fading) > .grow')].map((toast) => toast.textContent)
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms)
    return shown()
  }
  $kvToastr.success('first', 5000)
  expect(await after(3000)).toEqual(['first'])
  $kvToastr.error('second', '4000')
  // The second toast replaces the first before its 5000 ms are over. After 1499 ms the first is
  // still fading, hence two elements. After 1499 + 2500 = 3999 ms the second is still shown, and
  // one more millisecond ends its 4000, which were given as a string.
  expect(await after(1499)).toEqual(['second'])
  expect(page.querySelectorAll('.toast')).toHaveLength(2)
  expect(await after(2500)).toEqual(['second'])
  expect(await after(1)).toEqual([])
  $kvToastr.info('third')
  expect(await after(299999)).toEqual(['third'])
  $kvToastr.remove()
  expect(await after(0)).toEqual([])
})

it('closes a toast with a tap, unless its button has a label', async () => {
  const afterTap = async () => {
    await nextTick()
    // The tap goes to the text, not to the button. The first toast may still be fading when the
    // second appears, so fading ones are left out.
    page.querySelector<HTMLElement>('.toast:not(.fading) > .grow')!.click()
    await nextTick()
    return page.querySelectorAll('.toast:not(.fading)').length
  }
  $kvToastr.success('BYOD device detected.')
  expect(await afterTap()).toBe(0)
  $kvToastr.success('Marked missing', 3000, null, { closeHtml: 'UNDO' })
  expect(await afterTap()).toBe(1)
  $kvToastr.remove()
})
