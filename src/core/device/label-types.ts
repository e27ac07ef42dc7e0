/** The value that screens get for a scanned barcode: without its check digit, and with a UPC-E expanded to a UPC-A. */
export function valueOf(read: string, labelType: string): string | undefined {
  switch (labelType) {
    case 'LABEL-TYPE-UPCA':
      return read.slice(0, -1)
    case 'LABEL-TYPE-EAN13':
    case 'LABEL-TYPE-CODE128':
      return read.length === 13 ? read.slice(0, -1) : read
    case 'LABEL-TYPE-UPCE0':
      return writtenOut(read)
    default:
      return read
  }
}

/** Expands a UPC-E to a UPC-A. A UPC-E leaves out some zeros, and its last digit tells where they belong. */
export function writtenOut(read: string): string | undefined {
  if (read.length < 6 || read.length > 8) return
  const payload = read.length === 6 ? read : read.slice(1, 7)
  const [first5, last] = [payload.slice(0, 5), payload[5]!]
  if ('012'.includes(last)) return `0${first5.slice(0, 2)}${last}0000${first5.slice(2)}`
  if (last === '3') return `0${first5.slice(0, 3)}00000${first5.slice(3)}`
  if (last === '4') return `0${first5.slice(0, 4)}00000${first5.slice(4)}`
  return `0${first5}0000${last}`
}
