/*
 * Checks which clock and which day a sent time yields, and how missing and worded dates appear.
 * The text and user modules are replaced, and one mutable associate feeds both replacements.
 */
import { expect, test, vi } from 'vitest'
import { dateInWords, dateText, storeTime, utcTime } from './dates'

/**
 * The `vi.mock` factories are hoisted above the imports, so the object they share has to be
 * hoisted too.
 */
const associate = vi.hoisted(() => ({ language: 'en', country: 'US' }))
vi.mock('../text', () => ({ currentLanguage: () => associate.language, text: () => 'N/A' }))
vi.mock('../user', () => ({ user: { getUser: () => associate } }))

test('a time of the store is read as local time, and a time in UTC keeps its day', () => {
  for (const zone of ['Z', '', '-06:00', '+0900'])
    expect(storeTime(`2027-01-04T23:30:00.000${zone}`).toDate()).toEqual(new Date(2027, 0, 4, 23, 30))
  expect(storeTime('2027-01-04 23:30').toDate()).toEqual(new Date(2027, 0, 4, 23, 30))
  // With +02:00, 01:30 on January 5 is 23:30 UTC on January 4.
  for (const sent of ['2027-01-04T23:30:00.000Z', '2027-01-04T00:30:00', '2027-01-05T01:30:00+02:00'])
    expect(dateText(utcTime(sent), 'MM/DD/YYYY')).toBe('01/04/2027')
})

test('a missing date is shown as such', () => {
  expect([dateText(undefined, 'MM/DD'), dateText('', 'MM/DD', 'None')]).toEqual(['N/A', 'None'])
})

test('only dates in words are in the associate’s language', () => {
  Object.assign(associate, { language: 'es-cl', country: 'CL' })
  expect(dateInWords('2027-03-15')).toBe('lunes, 15 de marzo')
  expect(dateText('2027-03-15', 'ddd, MMM DD')).toBe('Mon, Mar 15')
})
