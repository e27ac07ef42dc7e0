/*
 * Checks which numbers a typed lookup asks for, in order, and how it ends, and then which codes
 * count as a UPC at all.
 */
import { expect, test, vi } from 'vitest'
import { lookUpTyped, upcOf } from './typed-number'

const onNoFile = { errorCode: '404' }
const failed = { errorCode: 500 }
const cancelled = { aborted: true }

test.each([
  ['as it is printed', '012345678905', [12345678905, 1234567890], 'found'],
  ['without its zeros, as a number', 12345678905, [12345678905, 1234567890], 'found'],
  ['an EAN-13', '5012345678900', [5012345678900, 501234567890], 'found'],
  ['with a wrong last digit', '012345678904', [12345678904], onNoFile],
  ["an item's number and one digit more", '1234565', [1234565], onNoFile],
  ['as it is scanned', '1234567890', [1234567890], 'found'],
  ['that is too long for an item', '0245261231000123456', [], { errorCode: 404 }],
  ['whose lookup fails', '012345678905', [12345678905], failed],
  ['whose lookup is cancelled', '012345678905', [12345678905], cancelled],
])('the lookup of a number %s', async (_, typed, asked, outcome) => {
  // Knows two numbers, both without a check digit, so a printed barcode is found only on the
  // second call.
  const lookUp = vi.fn(async (upc: number) => {
    if ([1234567890, 501234567890].includes(upc)) return 'found'
    // Where the second call should succeed, the first must fail as for an unknown item, here with
    // 400. Otherwise the expected failure itself is thrown.
    throw typeof outcome === 'string' ? { errorCode: 400 } : outcome
  })
  const answer = await lookUpTyped(typed, lookUp).catch((failure: unknown) => failure)
  expect(answer).toEqual(outcome)
  expect(lookUp.mock.calls.flat()).toEqual(asked)
})

// Leading zeros don't count towards the limit of 14 digits: 19 characters with eight zeros in
// front pass, but 18 digits after one zero don't.
test.each([
  ['00012345678905', 12345678905],
  ['98765432109876', 98765432109876],
  ['0000000012345678905', 12345678905],
  ['0245261231000123456', undefined],
  [245261231000123460, undefined],
  ['00A0F8123456', undefined],
  ['000', undefined],
  ['', undefined],
])('the barcode %s is the number %s', (code, upc) => expect(upcOf(code)).toBe(upc))
