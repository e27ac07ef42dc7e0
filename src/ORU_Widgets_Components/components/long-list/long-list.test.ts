/*
 * Mounts a long list without items and checks that an item added later is rendered.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import LongList from './long-list.vue'

test('a list that was empty at first shows what comes later', async () => {
  // A DOM without layout reports a height of zero, so a fixed 500 stands in for the visible area.
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(500)
  const items = ref<string[]>([])
  const rows = { default: ({ item }: { item: string }) => h('p', item) }
  document.body.innerHTML = '<div class="scroll"></div>'
  createApp(() => h(LongList<string>, { items: items.value }, rows)).mount('.scroll')
  // Lets the empty list settle first, so that the item arrives as an update.
  await nextTick()
  items.value = ['A12-3']
  await nextTick()
  expect(document.body.textContent).toBe('A12-3')
})
