/*
 * Types into the quantity field and checks the text it is corrected to once the field has lost
 * focus.
 */
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { show, tap, type } from '@/tests/test-kit'
import OruRangeQtyInput from './range-qty-input/oru-range-qty-input.vue'

const shown = () => document.querySelector('input')!.value

async function enter(text: string) {
  const field = document.querySelector('input')!
  await type(field, text)
  field.blur()
  await nextTick()
}

// 007 is 7 and so is lowered to 5, the maximum.
test('the quantity field removes letters and a zero, and lowers what exceeds its maximum', async () => {
  // Plays the parent: a changed `qty` has to come back as a prop, as it would with `v-model`.
  const props = await show(OruRangeQtyInput, {
    qty: 1,
    endValue: 5,
    'onUpdate:qty': (qty?: number) => (props.qty = qty),
  })
  for (const [typed, then] of [
    ['12', '5'],
    ['0', ''],
    ['007', '5'],
    ['02.5x', '2.5'],
    ['3', '3'],
  ] as const) {
    await enter(typed)
    expect(shown()).toBe(then)
  }
  await tap('Decrease')
  expect(props.qty).toBe(2)
})
