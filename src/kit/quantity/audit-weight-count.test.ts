/*
 * Enters weights one after another and checks the total, the text left in the field and the number
 * of error marks.
 */
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { show, texts } from '@/tests/test-kit'
import AuditWeightCount from './audit-weight-count.vue'

test('weights are added up, and an invalid weight is refused', async () => {
  await show(AuditWeightCount, { itemDetails: { desc: 'Tomatoes' } })
  const field = document.querySelector('input')!
  const enter = async (weight: string) => {
    field.value = weight
    // Setting `value` in code fires no event, so the input is announced by hand.
    field.dispatchEvent(new Event('input'))
    await nextTick()
    field.dispatchEvent(new KeyboardEvent('keydown', { keyCode: 13 }))
    await nextTick()
    return [texts('.figure')[0], field.value, texts('.bad').length]
  }
  expect(await enter('1.5')).toEqual(['1.5', '', 0])
  // A refused weight stays in the field and leaves the total at 1.5. The next 2 makes 3.5, and
  // 2,25 counts as 2.25.
  expect(await enter('abc')).toEqual(['1.5', 'abc', 1])
  expect(await enter('2')).toEqual(['3.5', '', 0])
  expect(await enter('2,25')).toEqual(['5.75', '', 0])
})
