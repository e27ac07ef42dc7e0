/** The price that a scale has printed into a barcode. */
export interface PriceInBarcode {
  /** The barcode with a zero in place of the price's check digit. */
  primeUpcNbr: number
  retail: number
}

export const VeskScannerHelper = {
  isNumeric: (value: string) => /^\s*\d+\s*$/.test(value),

  isVeskBarCode: (value: string) => value.startsWith('499'),

  convertToUPC: (value: string | number, dropsCheckDigit = false) =>
    dropsCheckDigit ? Math.floor(Number(value) / 10) : Number(value),

  /**
   * Reads the price in the barcode of a weighed item. The digits are 2 ppppp k cccc: the product, a check digit and
   * the price. In the catalogue, the price is 0000.
   */
  checkItemIsPriceEmbeddedBarCode(upc: number, gtin: string): PriceInBarcode | undefined {
    const digits = String(upc)
    const read = digits.length === gtin.length + 1 ? digits.slice(0, -1) : digits
    const [, prefix, product = '', price] = /^(2\d?)(\d{5})\d(\d{4})$/.exec(read) ?? []
    const [, known] = /^\d\d?(\d{5})\d0000$/.exec(gtin) ?? []
    if (!price || price === '0000' || read.length !== gtin.length) return
    // Some products have a number of four digits, followed by a zero.
    if (known !== product && known !== `${product.slice(0, 4)}0`) return
    return { primeUpcNbr: Number(`${prefix}${product}0${price}`), retail: Number(price) / 100 }
  },
}
