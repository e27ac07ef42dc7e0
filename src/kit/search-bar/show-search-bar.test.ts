/*
 * Opens the search bar over a screen and checks how it ends: with a submitted term, or closed
 * without one. `show` opens a bar with the shared mocks attached, `type` and `press` act on its
 * field, and `isOpen` lets the fade pass before it looks. Since `isOpen` also sends a back key,
 * which closes a bar that is still open, it belongs at the end of a check.
 */
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hardwareKey } from '@/core/device/hardware-key'
import { on } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { addScreen, edit, enterStore } from '@/tests/test-kit'
import { $kvModal } from '../dialogs/modal'
import { $keypressValidation } from '../fields/keypress-validation'
import { patterns } from '../fields/patterns'
import { $kvSearchBar, type SearchBarOptions } from './show-search-bar'

addScreen('pickingBins')
addScreen('pickingDepts')

const term = vi.fn()
const progress = vi.fn()
const runOnClose = vi.fn()
const wentBack = vi.fn()
on('backKeyPressed', wentBack)

beforeEach(async () => {
  vi.clearAllMocks()
  await enterStore()
  await screens.go('pickingBins')
  vi.useFakeTimers()
})

// Runs a fade that a test has left pending, because timers that are still fake would be lost when
// the real ones return.
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

const field = () => document.querySelector<HTMLInputElement>('#searchTextBox')
const button = (label: string) => document.querySelector<HTMLElement>(`.overlays [aria-label="${label}"]`)

async function show(options: SearchBarOptions = {}) {
  const bar = $kvSearchBar.showSearchBar({ runOnClose, ...options }).progress(progress)
  // Not awaited, because the promise stays pending if the bar closes without a term.
  void bar.then(term)
  await vi.advanceTimersByTimeAsync(1)
  // The bar is wrapped in an object. If this async function returned the promise itself, `await
  // show()` would wait until a term is submitted.
  return { bar }
}

const type = (text: string) => edit(field()!, text)

async function press(keyCode: number) {
  // Without `cancelable`, `preventDefault` in a `keyDown` option would have no effect.
  field()!.dispatchEvent(new KeyboardEvent('keydown', { keyCode, cancelable: true }))
  await nextTick()
}

/** Whether the bar is still there after the time for fading out. Also checks that only an open bar takes the back key. */
async function isOpen() {
  vi.runAllTimers()
  await nextTick()
  wentBack.mockClear()
  hardwareKey.keyPressed('back')
  const isShown = !!field()
  expect(wentBack).toHaveBeenCalledTimes(isShown ? 0 : 1)
  return isShown
}

test('Enter, Tab and the search button submit the term and close the bar', async () => {
  await show({ keyPress: $keypressValidation.checkBinAndPallet })
  expect([document.activeElement, field()!.placeholder]).toEqual([field(), 'Search'])
  await type('1234')
  await press(13)
  expect(term).toHaveBeenCalledWith('123/4')
  expect(await isOpen()).toBe(false)
  expect(runOnClose).not.toHaveBeenCalled()

  await show({ inputType: 'number', searchTerm: '0012' })
  await press(9)
  expect(term).toHaveBeenLastCalledWith('12')
  expect(await isOpen()).toBe(false)

  await show()
  await type('345')
  button('Search')!.click()
  await nextTick()
  expect(term).toHaveBeenLastCalledWith('345')
  expect(await isOpen()).toBe(false)
})

test('the bar can stay open, and a key that the screen handles does not submit the term', async () => {
  const { bar } = await show({
    autoClose: false,
    // While the field is empty, the key is cancelled and nothing is submitted. With 12 in it, the
    // left side is truthy and Enter goes through.
    keyDown: (event) => field()!.value || event.preventDefault(),
  })
  await press(13)
  expect(term).not.toHaveBeenCalled()
  await type('12')
  await press(13)
  expect(term).toHaveBeenCalledWith('12')
  expect(bar.close('done')).toBe('done')
  expect(await isOpen()).toBe(false)
  // Closing a bar that is already gone still hands back the argument.
  expect(bar.close('again')).toBe('again')
})

// The number is how often `runOnClose` runs: once if the associate uses the arrow or leaves the
// field, but not if the back key or a change of screen removes the bar.
test.each([
  ['the arrow', () => button('Back')!.click(), 1],
  ['leaving the field', () => field()!.blur(), 1],
  ['the back key', () => hardwareKey.keyPressed('back'), 0],
  ['another screen', () => screens.go('pickingDepts'), 0],
])('%s closes the bar without a term', async (_, leave, closings) => {
  await show()
  await type('12')
  await leave()
  expect(await isOpen()).toBe(false)
  expect(term).not.toHaveBeenCalled()
  expect(runOnClose).toHaveBeenCalledTimes(closings)
})

test('a dialog that opens over the bar closes it and gets the back key', async () => {
  await show()
  $kvModal.start({ title: 'Error', content: 'Try again' })
  await nextTick()
  hardwareKey.keyPressed('back')
  expect(wentBack).not.toHaveBeenCalled()
  expect(await isOpen()).toBe(false)
})

test('a field of the screen takes the focus from the bar', async () => {
  await show()
  const quantity = document.body.appendChild(document.createElement('input'))
  quantity.focus()
  expect(document.activeElement).toBe(quantity)
  expect(await isOpen()).toBe(false)
  expect(document.activeElement).toBe(quantity)
})

test('the screen gets every change and can return another term', async () => {
  // Two characters return undefined, so a1 stays as typed. Three are replaced: a1b becomes A1B.
  const searchTermChanged = (typed: string) => (typed.length > 2 ? typed.toUpperCase() : undefined)
  await show({ pattern: patterns.validateTallisBin, searchTermChanged })
  expect(button('Clear')).toBeNull()
  await type('a#1')
  expect(field()!.value).toBe('a1')
  await type('b')
  expect(field()!.value).toBe('A1B')
  button('Clear')!.click()
  await nextTick()
  expect([field()!.value, document.activeElement]).toEqual(['', field()])
  // Listeners hear the term after the pattern has dropped the # but before `searchTermChanged`
  // replaces it, hence a1b and not A1B.
  expect(progress.mock.calls).toEqual([['a1'], ['a1b'], ['']])
  expect(await isOpen()).toBe(true)
})
