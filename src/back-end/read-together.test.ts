/*
 * Checks that `readTogether` shares a reading only while it is under way.
 */
import { expect, test, vi } from 'vitest'
import { readTogether } from './read-together'

test('requests at the same time share one answer, and later ones get a new answer', async () => {
  const read = vi.fn(async (about: string) => `${about} ${read.mock.calls.length}`)
  const ask = readTogether(read)
  expect(await Promise.all(['A', 'A', 'B'].map(ask))).toEqual(['A 1', 'A 1', 'B 2'])
  read.mockRejectedValueOnce('lost')
  await expect(ask('A')).rejects.toBe('lost')
  // The failed reading was the third call, so a failure isn't kept either.
  expect(await ask('A')).toBe('A 4')
})
