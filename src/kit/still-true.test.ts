/*
 * Checks that `isStillTrue` allows a change only if a second reading equals `shown`, and that
 * otherwise the associate is told why nothing was sent. `check` fixes all of the basis except
 * `read`, so each test varies only what the back end answers.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openDialogs } from '@/core/overlays/layers'
import { answer, enterStore, open, reads, show, told } from '@/tests/test-kit'
import { isStillTrue, tellNews } from './still-true'

beforeEach(() => show({ render: () => null }))

const shown = [{ upc: 1, quantity: 5 }]
const whenNew = vi.fn(() => 'Rolled Oats: 200')
const check = (read: () => Promise<typeof shown>) =>
  isStillTrue({ shown, read, whenNew, whenFailed: 'errLoading' })

test('a change may be sent if the data is still as the associate has seen it', async () => {
  // The fields are in another order than in `shown`, which must not count as a change.
  expect(await check(async () => [{ quantity: 5, upc: 1 }])).toBe(true)
  expect(whenNew).not.toHaveBeenCalled()
})

test('a quantity that stays unknown is not new', async () => {
  const basis = { shown: NaN, read: async () => NaN, whenNew, whenFailed: 'errLoading' } as const
  expect(await isStillTrue<number>(basis)).toBe(true)
})

test('a colleague’s change is shown before anything is sent', async () => {
  const now = [{ upc: 1, quantity: 200 }]
  expect(await check(async () => now)).toBe(false)
  expect(whenNew).toHaveBeenCalledWith(now)
  await reads('Rolled Oats: 200')
  expect(await answer('OK')).toBe('A colleague has worked here, too')
})

test('a change must not be sent if the data can’t be read again', async () => {
  expect(await check(() => Promise.reject({ status: -1 }))).toBe(false)
  expect(told()).toBe('This could not be loaded')
})

test('the popup about a colleague’s change stays open when the screen changes', async () => {
  await enterStore()
  await open('item-lookup')
  // Not awaited, because the popup has to be still open when the screen changes. It is answered
  // only at the end.
  void tellNews('Rolled Oats: 200')
  // The screen may change only once the popup is seen, or the test would not show that it stays.
  await vi.waitFor(() => expect(openDialogs()[0]?.isSeen).toBe(true))
  await open('backroomToolStart')
  expect(await answer('OK')).toBe('A colleague has worked here, too')
})
