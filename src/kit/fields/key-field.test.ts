/*
 * Puts the field under a parent that keeps the text in `bin` and may shorten it, then checks text,
 * selection and emitted values after keys, compositions and changes from outside. `heard` records
 * what is emitted, before the parent cuts it. Both are reset before each test, and the field gets
 * the focus. The test of taps mounts a field of its own, without a filter.
 */
import { h, nextTick, ref, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { edit, show } from '@/tests/test-kit'
import KeyField from './key-field.vue'
import { $keypressValidation } from './keypress-validation'

let field: HTMLInputElement
const bin = ref('')
const heard = vi.fn()

const host = () => {
  const change = (text: string) => {
    heard(text)
    // Eleven characters are three full groups with their slashes. Of "1234567890" the filter makes
    // 123/456/7890, and the parent keeps 123/456/789.
    bin.value = text.slice(0, 11)
  }
  return h(KeyField as Component, {
    modelValue: bin.value,
    filter: $keypressValidation.checkBinAndPallet,
    'onUpdate:modelValue': change,
  })
}

beforeEach(async () => {
  bin.value = ''
  heard.mockClear()
  await show(host)
  field = document.querySelector('input')!
  field.focus()
})

// Without this, the fake clock of one test would stay in place for the next.
afterEach(() => vi.useRealTimers())

const enter = (text: string, start?: number, end?: number) => edit(field, text, start, end)

test('a refused key changes neither the text nor the selection, and emits nothing', async () => {
  await enter('123')
  field.setSelectionRange(0, 3)
  await enter('x')
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['123', 0, 3])
  field.dispatchEvent(new Event('compositionstart'))
  await enter('x')
  field.dispatchEvent(new Event('compositionend'))
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['123', 0, 3])
  expect(heard.mock.calls).toEqual([['123']])
})

test('the caret is not moved back if the associate moves it right after a refused key', async () => {
  vi.useFakeTimers()
  await enter('123')
  await enter('x')
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Home' }))
  field.setSelectionRange(0, 0)
  vi.runAllTimers()
  expect(field.selectionStart).toBe(0)
})

test('a selection stays if it is made right after the parent component has changed the text', async () => {
  vi.useFakeTimers()
  field.blur()
  bin.value = '5'
  await nextTick()
  field.focus()
  // The selection is made before the pending timers run, so a timer that still set the caret for
  // the new text would undo it.
  field.select()
  vi.runAllTimers()
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['5', 0, 1])
})

test('a key replaces what is selected, even if the parent component has just changed it', async () => {
  await enter('95')
  field.select()
  bin.value = '89'
  await nextTick()
  // If the new text had lost the selection, the 7 would be added to 89 instead of replacing it.
  await enter('7')
  expect(field.value).toBe('7')
})

test('the field shows what its parent component makes of the typed text', async () => {
  await enter('1234567890')
  expect(field.value).toBe('123/456/789')
  bin.value = '001/'
  await nextTick()
  expect(field.value).toBe('001/')
})

test('a word that a soft keyboard composes is emitted at once, but the field is only rewritten at the end', async () => {
  await enter('12')
  field.dispatchEvent(new Event('compositionstart'))
  await enter('3', 2, 2)
  await enter('34', 2, 3)
  // The parent already has the slash, while the field still shows the plain digits that the
  // keyboard is composing.
  expect([bin.value, field.value]).toEqual(['123/4', '1234'])
  // The keyboard writes the whole word once more before it ends the composition.
  await enter('34', 2, 4)
  field.dispatchEvent(new Event('compositionend'))
  expect(field.value).toBe('123/4')
  // Writing the same word once more adds no call, because the resulting text is the same.
  expect(heard.mock.calls).toEqual([['12'], ['123'], ['123/4']])
})

// The delays lie on both sides of the two limits in `kvAutoselect`: 300 is below 600, 1000 lies
// between 600 and 3000, and 5000 is above.
test.each([
  [300, 'selects all again', [0, 2]],
  [1000, 'places the caret, to correct a digit', [1, 1]],
  [5000, 'selects all again', [0, 2]],
])('a second tap after %d ms %s', async (later, _, selected) => {
  await show(() => h(KeyField as Component, { modelValue: '24' }))
  const field = document.querySelector('input')!
  vi.useFakeTimers()
  // A mouse places the caret in what is selected, some only after the click. A finger leaves the selection as it is.
  for (const pointer of ['mouse', 'late mouse', 'finger']) {
    // `kvAutoselect` forgets the last tap on blur, so each pointer begins with a first tap.
    field.blur()
    for (const timeStamp of [1000, 1000 + later]) {
      // An event's `timeStamp` is read-only, so a property of the same name on the event itself
      // hides it.
      const event = (name: string) =>
        Object.defineProperty(new MouseEvent(name), 'timeStamp', { value: timeStamp })
      field.dispatchEvent(event('mousedown'))
      field.focus()
      const hasCaret = field.selectionStart === field.selectionEnd
      if (pointer === 'mouse' || hasCaret) field.setSelectionRange(1, 1)
      field.dispatchEvent(event('click'))
      if (pointer === 'late mouse') field.setSelectionRange(1, 1)
      vi.runAllTimers()
    }
    expect([field.selectionStart, field.selectionEnd]).toEqual(selected)
  }
})
