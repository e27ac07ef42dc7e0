/** Patterns for a complete scanned or typed text. Filters for single characters are in `$keypressValidation`. */
export const patterns = {
  /** A bin label of a Korvo store. */
  validBinScan: /^[A-Z]/,
  /** The barcode of an item or a case. */
  caseBarcode: /^[a-zA-Z0-9][a-zA-Z0-9.-]*$/,
  alphaNumericOnly: /^[a-zA-Z0-9]+$/,

  // These are strings, because the option `pattern` of a search bar needs one.
  numberAndAlpha: '[a-zA-Z0-9]{0,}',
  validateTallisBin: '[a-zA-Z0-9-]+$',

  // No screen uses these yet.
  validateAlSearch: '[a-zA-Z0-9-]{0,}',
  validCaseScan: /^\d*$/,
  numbLessThanThousand: /^(?!000$)\d{1,3}$/,
}
