/*
 * Checks which values `list` takes for none, and that the falsy number 0 still counts as an entry.
 */
import { expect, test } from 'vitest'
import { list } from './base'

test.each<[sent: unknown, entries: unknown[]]>([
  [undefined, []],
  [null, []],
  ['', []],
  [{}, []],
  [[], []],
  [0, [0]],
  ['7', ['7']],
  [{ bin: '7' }, [{ bin: '7' }]],
  [
    ['7', '8'],
    ['7', '8'],
  ],
])('%j is the list %j', (sent, entries) => {
  expect(list(sent)).toEqual(entries)
})
