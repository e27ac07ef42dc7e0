/*
 * Writes a field, its caret and its selection as one string, lets `takeTyping` apply a filter to
 * it, and writes the result the same way. Each row of the table runs twice, as one pasted text and
 * key by key, and both must end alike. The tests after the table cover input for which the two
 * differ, typing without a filter, deletions, and the patterns for complete texts.
 */
import { describe, expect, it } from 'vitest'
import { $keypressValidation, type KeyFilter } from './keypress-validation'
import { patterns } from './patterns'
import { takeTyping } from './typing'

const { checkBinAndPallet, formatDate, fractionalNumberOnly, wholeNumberOnly } = $keypressValidation

/** Types into a field with a text, in which "|" stands for the caret and "[…]" for the selection. */
function type(field: string, typed: string, filter?: KeyFilter, kind?: string) {
  // Without a mark, the first group takes the whole text and the caret is at its end.
  // "1234[56789]01" gives 1234, 56789 and 01.
  const [, before = '', selected = '', after = ''] = /^([^[|]*)(?:\||\[(.*)\])?(.*)$/.exec(field)!
  const held = fieldText(before + selected + after, before.length, (before + selected).length)
  const caret = (before + typed).length
  // The second text is what a browser would show before any filter: the typed text in place of the
  // selection, with the caret behind it.
  const { text, start, end } = takeTyping(held, fieldText(before + typed + after, caret), filter, kind)
  // A selection only comes back if the typing was refused, since `takeTyping` then returns the old
  // state. A caret at the end gets no mark.
  if (start < end) return `${text.slice(0, start)}[${text.slice(start, end)}]${text.slice(end)}`
  return end === text.length ? text : `${text.slice(0, end)}|${text.slice(end)}`
}

const fieldText = (text: string, start: number, end = start) => ({ text, start, end })

/**
 * In an empty bin field, "1." first gives 1, then 1/, which is padded to 001/. With text after the
 * caret, nothing is padded or divided. In the date 1/01/25, a further 2 would start a new group
 * and give 1/01/25/2, which is nine characters long and so is refused.
 */
const cases: [
  name: string,
  filter: KeyFilter,
  kind: string | undefined,
  rows: [field: string, typed: string, then: string][],
][] = [
  [
    'bin',
    checkBinAndPallet,
    undefined,
    [
      ['', '123456789', '123/456/789'],
      ['', '123/456/789', '123/456/789'],
      ['', '1.', '001/'],
      ['', '12/5-', '012/005/'],
      ['001/002/', '3', '001/002/3'],
      ['12', 'a', '12'],
      ['', '1 2a3', '123'],
      ['', '１２．３', '012/3'],
      ['1|3/456', '2', '12|3/456'],
      ['1|3/456', 'x', '1|3/456'],
      ['[123/456]', '7', '7'],
      ['[123/456]', 'x', '[123/456]'],
      ['[123/456]', '4.', '004/'],
      ['123/456/7[89]', '1', '123/456/71'],
    ],
  ],
  [
    'date',
    formatDate,
    undefined,
    [
      ['', '012520', '01/25/20'],
      ['', '01-25.20', '01/25/20'],
      ['01/25/20', '1', '01/25/20'],
      ['[01/25/20]', '1', '1'],
      ['', '1/25', '1/25'],
      ['1/01/25', '2', '1/01/25'],
    ],
  ],
  [
    'pallet or item',
    checkBinAndPallet,
    'validatePallet',
    [
      ['12', '.', '12'],
      ['12', 'B3', '123'],
    ],
  ],
  [
    'location of a club',
    checkBinAndPallet,
    'validateLoc',
    [
      ['', 'A1', 'A-1'],
      ['', '.', ''],
      ['', '-', '-'],
      ['', 'A1234', 'A-123-4'],
      ['', '1ABC1234', '1ABC-123-4'],
      ['A', '_', 'A-'],
      ['A', '#', 'A'],
    ],
  ],
  [
    'UPC of a club',
    checkBinAndPallet,
    'validateUPC',
    [
      ['1234567890', '-1', '1234567890-'],
      ['1234[56789]01', '2', '12342|01'],
    ],
  ],
  ['whole number', wholeNumberOnly, undefined, [['1', '2.5', '125']]],
  [
    'number',
    fractionalNumberOnly,
    undefined,
    [
      ['1', '2.5', '12.5'],
      ['', '12,5', '12.5'],
      ['', '１２。５', '12.5'],
      // What would be another number without its signs is refused later.
      ['', '1.250,5', '1.250.5'],
    ],
  ],
]

describe.each(cases)('%s', (_, filter, kind, rows) => {
  it.each(rows)('"%s" + "%s" is "%s", whether pasted or typed', (field, typed, then) => {
    expect(type(field, typed, filter, kind)).toBe(then)
    // The result of one key is the field for the next, so its marks carry the caret or selection
    // along.
    const byKeys = [...typed].reduce((held, key) => type(held, key, filter, kind), field)
    expect(byKeys).toBe(then)
  })
})

// A pasted text is trimmed but keeps its inner signs, while single keys lose the x, the e and the
// spaces. The ½ passes even as one key, because its normalized form contains digits.
it.each([
  ['2 x 12', '2 x 12', '212'],
  ['1e3', '1e3', '13'],
  ['1/2', '1/2', '12'],
  ['½', '1⁄2', '1⁄2'],
  [' 12\n', '12', '12'],
])('a number keeps all of a pasted "%s", and no key that was hit by mistake', (typed, pasted, byKeys) => {
  expect(type('', typed, fractionalNumberOnly)).toBe(pasted)
  expect([...typed].reduce((held, key) => type(held, key, fractionalNumberOnly), '')).toBe(byKeys)
})

it('keeps the space that a keyboard adds after a suggested word', () => {
  expect(type('Rolled', ' Oats ')).toBe('Rolled Oats ')
})

// A deletion leaves no typed characters, so the filter is not called and the remaining digits are
// not grouped again.
it('does not change the text when something is deleted', () => {
  expect(type('123/4[56]', '', checkBinAndPallet)).toBe('123/4')
  expect(type('1[23/]456', '', checkBinAndPallet)).toBe('1|456')
})

it('has patterns for scans and quantities', () => {
  const { numbLessThanThousand, validBinScan, caseBarcode } = patterns
  // 000 is refused although 0 and 00 pass, because the lookahead excludes exactly three zeros.
  expect(['000', '1000', ''].map((typed) => numbLessThanThousand.test(typed))).not.toContain(true)
  expect(['0', '00', '10', '999'].map((typed) => numbLessThanThousand.test(typed))).not.toContain(false)
  expect(['B012', 'b012', '1'].map((scan) => validBinScan.test(scan))).toEqual([true, false, false])
  expect(['01A-2.b', '-1', ''].map((scan) => caseBarcode.test(scan))).toEqual([true, false, false])
})
