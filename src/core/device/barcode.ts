/** What is encoded in the barcode of a case. */
interface CaseBarcode {
  upc: string
  barcodeType: '' | 'GS-128' | 'GTIN14'
  applicationIdentifiers: {
    packagingLevel: string
    price: number
    serialNumber: string
    weightKg: number
    weightLb: number
    lotNumber: string
    message: string
  }
}

/** Published for plugins and parent apps. No screen uses it. */
export const barcodeFactory = {
  caseBarcode(barcode: string): CaseBarcode {
    if (barcode.startsWith('01') && barcode.length > 14) {
      return read('GS-128', barcode.slice(3, 15), barcode[2])
    }
    if (barcode.length === 13 || barcode.length === 14)
      return read('GTIN14', barcode.slice(1, 13), barcode[0])
    return read('', barcode)
  },
}

const read = (barcodeType: CaseBarcode['barcodeType'], upc: string, packagingLevel = ''): CaseBarcode => ({
  upc,
  barcodeType,
  applicationIdentifiers: {
    packagingLevel,
    price: 0,
    serialNumber: '',
    weightKg: 0,
    weightLb: 0,
    lotNumber: '',
    message: '',
  },
})
