/*
 * Mounts a list without items in a scrolling element, then adds one through the live props and
 * expects its text on the page.
 */
import { h, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { show } from '@/tests/test-kit'
import LongList from './long-list.vue'

test('a list that is empty at first shows items that are added later', async () => {
  // The fixed height gives the list room for rows, whatever layout the test environment has.
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(500)
  const rows = { default: ({ item }: { item: string }) => h('p', item) }
  const props = await show(
    (given: { items: string[] }) => h('div', { class: 'scroll' }, h(LongList<string>, given, rows)),
    {
      items: [],
    },
  )
  props.items = ['A12-3']
  await nextTick()
  expect(document.body.textContent).toBe('A12-3')
})
