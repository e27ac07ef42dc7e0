import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { show } from '@/tests/test-kit'
import DeptName from './dept-name.vue'

const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((found) => found.textContent!.trim())

test('a department looks the same however the service writes it, even after its row has changed', async () => {
  const shown = await show(DeptName, { desc: '05 Frozen' })
  expect(texts('span')).toContain('5 Frozen')
  Object.assign(shown, { nbr: 92, desc: 'Dry Goods' })
  await nextTick()
  expect(texts('span')).toContain('92 Dry Goods')
})
