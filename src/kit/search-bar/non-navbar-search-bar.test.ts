/*
 * Mounts the search bar and checks what its keys broadcast as `keySearch`: after typing 12a3 into
 * the number field, Enter sends 123, and Tab after a tap on Clear sends an empty text.
 */
import { expect, test, vi } from 'vitest'
import { on } from '@/core/events'
import { show, tap, type } from '@/tests/test-kit'
import NonNavbarSearchBar from './non-navbar-search-bar.vue'

test('the filtered text is broadcast at Enter or Tab', async () => {
  const heard = vi.fn()
  on('keySearch', heard)
  await show(NonNavbarSearchBar, { placeholder: 'Enter UPC', formatType: 'number' })
  const field = document.querySelector('input')!
  const press = (keyCode: number) => field.dispatchEvent(new KeyboardEvent('keydown', { keyCode }))
  await type(field, '12a3')
  press(13)
  await tap('Clear')
  expect([field.placeholder, field.value]).toEqual(['Enter UPC', ''])
  press(9)
  expect(heard.mock.calls).toEqual([['123'], ['']])
})
