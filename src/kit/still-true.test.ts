import { beforeEach, expect, test, vi } from 'vitest'
import { openDialogs } from '@/core/overlays/layers'
import { answer, enterStore, open, reads, show, told } from '@/test-kit'
import { isStillTrue, tellNews } from './still-true'

beforeEach(() => show({ render: () => null }))

const shown = [{ upc: 1, quantity: 5 }]
const whenNew = vi.fn(() => 'Rolled Oats: 200')
const check = (read: () => Promise<typeof shown>) =>
  isStillTrue({ shown, read, whenNew, whenFailed: 'errLoading' })

test('what is still as the associate has seen it may be sent', async () => {
  expect(await check(async () => [{ quantity: 5, upc: 1 }])).toBe(true)
  expect(whenNew).not.toHaveBeenCalled()
})

test('what the store has never told is no news', async () => {
  const basis = { shown: NaN, read: async () => NaN, whenNew, whenFailed: 'errLoading' } as const
  expect(await isStillTrue<number>(basis)).toBe(true)
})

test('what a colleague has changed is shown and said first', async () => {
  const now = [{ upc: 1, quantity: 200 }]
  expect(await check(async () => now)).toBe(false)
  expect(whenNew).toHaveBeenCalledWith(now)
  await reads('Rolled Oats: 200')
  expect(await answer('OK')).toBe('A colleague has worked here, too')
})

test('without an answer nothing may be sent', async () => {
  expect(await check(() => Promise.reject({ status: -1 }))).toBe(false)
  expect(told()).toBe('This could not be loaded')
})

test('news outlast a screen on which nothing is left to do', async () => {
  await enterStore()
  await open('item-lookup')
  void tellNews('Rolled Oats: 200')
  await vi.waitFor(() => expect(openDialogs()[0]?.isSeen).toBe(true))
  await open('backroomToolStart')
  expect(await answer('OK')).toBe('A colleague has worked here, too')
})
