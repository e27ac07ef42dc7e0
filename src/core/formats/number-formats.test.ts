/*
 * Checks amounts and numbers as each language and country writes them, with the real market
 * settings and the platform's formatters. Each table row changes the associate that the replaced
 * text and user modules report.
 */
import { expect, test, vi } from 'vitest'
import { currency, number } from './number-formats'

const associate = vi.hoisted(() => ({ language: 'en', country: 'US' }))
vi.mock('../text', () => ({ currentLanguage: () => associate.language }))
vi.mock('../user', () => ({ user: { getUser: () => associate } }))

/** Formatters put different kinds of blanks between amount and symbol. */
const plain = (written: string) => written.replace(/[\u00a0\u202f]/g, ' ')

// Costa Rica has no decimals, so 1234.5 rounds to 1,235. For "fr" in the US, the symbol moves from
// the end to the front, which gives "$3,48" without a blank. "PR" isn't in the market table and
// falls back to the US currency.
test.each([
  ['en', 'US', 1234.5, '$ 1,234.50'],
  ['en', 'US', -3.48, '$- 3.48'],
  ['es', 'US', 1234.5, '$ 1,234.50'],
  ['fr', 'US', 3.48, '$3,48'],
  ['es', 'PR', 1234.5, '$ 1,234.50'],
  ['fr', 'CA', 1234.5, '1 234,50 $'],
  ['en', 'CA', 1234.5, '$ 1,234.50'],
  ['en-uk', 'GB', 3, '£ 3.00'],
  ['es', 'MX', -3.48, '-$ 3.48'],
  ['es', 'CR', 1234.5, '€ 1,235'],
  ['ja', 'JP', 1234, '￥ 1,234'],
  ['zh', 'CN', 1234.5, '¥ 1,234.50'],
  ['es-cl', 'CL', 1500, '$ 1.500'],
  ['es-cl', 'CL', 1500.5, '$ 1.500,5'],
  ['es-cl', 'AR', '1500.5', '$ 1.500,50'],
  ['es', 'NI', 3, 'C$ 3.00'],
])('in %s for %s, the amount %j is written %j', (language, country, amount, written) => {
  Object.assign(associate, { language, country })
  expect(plain(currency(amount))).toBe(written)
})

test.each([
  ['en', 'US', [3, 2.5, 2.567, 1234567], ['3', '2.5', '2.57', '1,234,567']],
  ['fr', 'CA', [2.567, 1234567], ['2,57', '1 234 567']],
  ['es-cl', 'CL', [2.567, 1234567], ['2,57', '1.234.567']],
])('in %s for %s, the numbers %j are written %j', (language, country, values, written) => {
  Object.assign(associate, { language, country })
  expect(values.map(number).map(plain)).toEqual(written)
})

test('an unknown price is empty, not 0', () => {
  // `Number(null)` and `Number('')` are both 0, so without the check for missing values they would
  // show as a price of zero.
  expect([undefined, null, '', NaN].map(currency)).toEqual(['', '', '', ''])
  expect(number(null)).toBe('')
})
