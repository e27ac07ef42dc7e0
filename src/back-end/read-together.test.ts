import { expect, test, vi } from 'vitest'
import { readTogether } from './read-together'

test('who asks while the same is read shares the answer, and nobody gets an old one', async () => {
  const read = vi.fn(async (about: string) => `${about} ${read.mock.calls.length}`)
  const ask = readTogether(read)
  expect(await Promise.all(['A', 'A', 'B'].map(ask))).toEqual(['A 1', 'A 1', 'B 2'])
  read.mockRejectedValueOnce('lost')
  await expect(ask('A')).rejects.toBe('lost')
  expect(await ask('A')).toBe('A 4')
})
