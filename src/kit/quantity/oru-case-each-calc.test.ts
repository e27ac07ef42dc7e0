/*
 * Checks how a quantity splits into full cases and left-over pieces: 25 in packs of 12 reads 2 and
 * 1. A missing or zero pack leaves all in pieces, and the last banner shows just the whole part.
 */
import { expect, test } from 'vitest'
import { appScope, type Banner } from '@/core/app-scope'
import { show, texts } from '@/tests/test-kit'
import OruCaseEachCalc from './oru-case-each-calc.vue'

test.each<[Banner, unknown, unknown, string]>([
  ['Korvo', 25, 12, '25 = 2 1'],
  ['Korvo', '25', '12', '25 = 2 1'],
  ['Korvo', 25.1, 12, '25.1 = 2 1.1'],
  ['Korvo', undefined, 12, '0 = 0 0'],
  ['Korvo', 7, 0, '7 = 0 7'],
  ['Korvo', 7, undefined, '7 = 0 7'],
  ['Tallis', 3.5, 12, '3.5 = 3'],
])('%s: %s with a case pack of %s reads "%s"', async (banner, qty, casePackQty, line) => {
  appScope.isKorvoOrTallis = banner
  await show(OruCaseEachCalc, { qty, casePackQty })
  expect(texts('.case-each')[0]!.replace(/\s+/g, ' ')).toBe(line)
})
