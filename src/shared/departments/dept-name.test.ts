/*
 * Checks that a leading zero is dropped, and that a separate number is put before the description.
 */
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { show, texts } from '@/tests/test-kit'
import DeptName from './dept-name.vue'

test('a department looks the same however the service writes it, even after its row has changed', async () => {
  const shown = await show(DeptName, { desc: '05 Frozen' })
  expect(texts('span')).toContain('5 Frozen')
  Object.assign(shown, { nbr: 92, desc: 'Dry Goods' })
  // Vue updates the page asynchronously, so the new text appears only after this.
  await nextTick()
  expect(texts('span')).toContain('92 Dry Goods')
})
