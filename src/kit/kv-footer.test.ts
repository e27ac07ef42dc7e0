/*
 * Shows one footer configuration on two screens and checks that texts and actions change only by a
 * broadcast for the screen in question. A second test checks the right button while it is
 * disabled.
 */
import { h, nextTick, reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import type { TextKey } from '@/core/text'
import { addScreen, enterStore, show, texts } from '@/tests/test-kit'
import KvFooter from './kv-footer.vue'

test('keeps its texts until its own screen changes them', async () => {
  const [left, right, refreshed] = [vi.fn(), vi.fn(), vi.fn()]
  const props = reactive<{ leftButton: TextKey; rightButton: TextKey } & Record<string, unknown>>({
    leftButton: 'cancel',
    rightButton: 'save',
    leftAction: left,
    rightAction: right,
  })
  // The screens are added here in the order of their visits: languages first, about second.
  const built: Screen[] = []
  const config = { page: () => h(KvFooter, props), controller: (own: Screen) => void built.push(own) }
  addScreen('languages', config)
  addScreen('about', config)
  await enterStore()
  await screens.go('languages')
  // The footer does not take over this later change of its props, so the button still says Save.
  props.rightButton = 'retry'
  await nextTick()
  const own = '[data-state=languages] button'
  expect(texts(own)).toEqual(['Cancel', 'Save'])

  // Only the right action is given, so the left action and both texts stay. In the result, `[[]]`
  // is one call without arguments, and `[]` is no call.
  broadcast('refreshFooterText', { rightButtonActn: refreshed }, built[0]!)
  await nextTick()
  document.querySelectorAll<HTMLElement>(own).forEach((button) => button.click())
  expect([left, right, refreshed].map((action) => action.mock.calls)).toEqual([[[]], [], [[]]])

  // An empty text counts as given and clears the left button, unlike a missing field.
  broadcast('refreshFooterText', { leftButton: '', rightButton: 'Enregistrer' }, built[0]!)
  await screens.go('about')
  broadcast('refreshFooterText', { rightButton: 'retry' }, built[1]!)
  await nextTick()
  expect(texts(own)).toEqual(['', 'Enregistrer'])
})

test('shows at its right button that a request is running', async () => {
  await show(KvFooter, { leftButton: 'cancel', rightButton: 'save', disableRightBtn: true })
  const [cancel, save] = document.querySelectorAll('button')
  expect([cancel!.disabled, save!.disabled, !!save!.querySelector('.icon')]).toEqual([false, true, true])
})
