/*
 * Opens the dialog of the date field by a broadcast, replaces its text and taps Done, then checks
 * the date the parent holds, the open layers and the two callbacks. `ask` does this shared part
 * and returns the live props, so a test can go on from the state that Done has left.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import { answer, edit, show, told, type } from '@/tests/test-kit'
import ExpDateInput from './exp-date-input.vue'

/**
 * Months count from 0, so this is January 5, which the field shows as 01/05/26.
 */
const former = new Date(2026, 0, 5)
const done = vi.fn()
const cancel = vi.fn()

async function ask(entry: string) {
  vi.clearAllMocks()
  // The handler names `props` before it is assigned. That works because it only runs on an update,
  // after `show` has returned.
  const props = await show(ExpDateInput, {
    expDate: former,
    'onUpdate:expDate': (date?: Date) => (props.expDate = date),
  })
  broadcast('exp-date-popup', { done, cancel })
  await nextTick()
  const field = document.querySelector<HTMLInputElement>('.dialog input')!
  expect(field.value).toBe('01/05/26')
  await edit(field, '', 0, field.value.length)
  await type(field, entry)
  await answer('Done')
  return props
}

test('accepts an existing day', async () => {
  const props = await ask('12/31/27')
  expect([props.expDate, layers.length]).toEqual([new Date(2027, 11, 31), 0])
  expect(document.querySelector('input')!.value).toBe('12/31/27')
  expect([done.mock.calls.length, cancel.mock.calls.length]).toEqual([1, 0])
  broadcast('exp-date-hide')
  await nextTick()
  expect([props.expDate, document.querySelector('input')]).toEqual([undefined, null])
})

// 02/30/25 has the right form but is no day: `new Date` would silently turn it into March 2.
test.each(['2/3/25', '02/30/25', '', '01/25'])(
  '"%s" is refused, and the former date stays',
  async (entry) => {
    const props = await ask(entry)
    expect([props.expDate, layers.length]).toEqual([former, 1])
    expect(told()).toMatch(/^Enter a valid Expiration Date/)
    await answer('Cancel')
    expect([props.expDate, layers.length]).toEqual([former, 0])
    expect([done.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 1])
  },
)
