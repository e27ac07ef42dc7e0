/*
 * Checks how a read barcode and its label type become the value that screens get. Each row holds a
 * title, the label type, what was read and the value expected.
 */
import { expect, it } from 'vitest'
import { valueOf } from './label-types'

// In the first UPC-E row, 01234505 loses its first and last digit, which leaves 123450. The last
// digit, 0, goes behind the first two, followed by four zeros and 345: 0 12 0 0000 345. Five
// characters are too few to expand.
it.each([
  ['UPC-A', 'LABEL-TYPE-UPCA', '012345678905', '01234567890'],
  ['EAN-13', 'LABEL-TYPE-EAN13', '4006381333931', '400638133393'],
  ['EAN-13 of another length', 'LABEL-TYPE-EAN13', '40063813', '40063813'],
  ['Code 128 of 13 characters', 'LABEL-TYPE-CODE128', '1234567890123', '123456789012'],
  ['Code 128 of 12 characters', 'LABEL-TYPE-CODE128', '123456789012', '123456789012'],
  ['an unknown type', 'LABEL-TYPE-QRCODE', '012345678905', '012345678905'],
  ['another letter case', 'label-type-upca', '012345678905', '012345678905'],
  ['UPC-E with check digit', 'LABEL-TYPE-UPCE0', '01234505', '01200000345'],
  ['UPC-E with number system', 'LABEL-TYPE-UPCE0', '0123450', '01200000345'],
  ['UPC-E without number system and check digit', 'LABEL-TYPE-UPCE0', '123450', '01200000345'],
  ['UPC-E of number system 1', 'LABEL-TYPE-UPCE0', '11234505', '01200000345'],
  ['UPC-E ending in 2', 'LABEL-TYPE-UPCE0', '123452', '01220000345'],
  ['UPC-E ending in 3', 'LABEL-TYPE-UPCE0', '123453', '01230000045'],
  ['UPC-E ending in 4', 'LABEL-TYPE-UPCE0', '123454', '01234000005'],
  ['UPC-E ending in 5', 'LABEL-TYPE-UPCE0', '123455', '01234500005'],
  ['UPC-E ending in 9', 'LABEL-TYPE-UPCE0', '123459', '01234500009'],
  ['UPC-E cut short', 'LABEL-TYPE-UPCE0', '12345', undefined],
])('%s', (_, type, read, value) => expect(valueOf(read, type)).toBe(value))
