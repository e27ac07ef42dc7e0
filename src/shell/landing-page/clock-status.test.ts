/*
 * Feeds whole replies to the clock-in reader: only well-formed XML whose first upper-case BODY
 * reads as the number 1 counts as clocked in.
 */
import { expect, test } from 'vitest'
import { readsAsClockedIn } from './clock-status'

test.each([
  ['<HTML><BODY>1</BODY></HTML>', true],
  ['<?xml version="1.0"?>\n<PAGE><HTML>\n<BODY bgcolor="white">\n1\n</BODY></HTML></PAGE>', true],
  ['<BODY><P>1</P></BODY>', true],
  ['<HTML><BODY>2</BODY><BODY>1</BODY></HTML>', false],
  ['<HTML><BODY/></HTML>', false],
  ['<html><body>1</body></html>', false],
  ['<HTML><BODY>1</BODY>', false],
  ['1', false],
])('%s', (reply, isClockedIn) => {
  expect(readsAsClockedIn(reply)).toBe(isClockedIn)
})
