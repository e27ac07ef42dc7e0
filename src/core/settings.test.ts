/*
 * Checks `settings` against a replaced `virtual:settings` module. Vitest puts the mock in place
 * before `./settings` is imported, so no deployment's file is read.
 */
import { expect, test, vi } from 'vitest'
import { settings } from './settings'

vi.mock('virtual:settings', () => ({
  default: {
    relay: null,
    storeDomain: '',
    gateway: { AL: null, SW: { url: 'https://a.test', scope: null } },
  },
}))

test('what has no value in the file of a deployment is an empty text, and no word in an address', () => {
  expect(settings).toMatchObject({
    relay: '',
    storeDomain: '',
    gateway: { AL: '', SW: { url: 'https://a.test', scope: '' } },
  })
})
