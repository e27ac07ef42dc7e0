/** What a scanned or typed text must look like as a whole. Filters for single keys are in `$keypressValidation`. */
export const patterns = {
  /** A bin label of a Korvo store. */
  validBinScan: /^[A-Z]/,
  /** The barcode of an item or a case. */
  caseBarcode: /^[a-zA-Z0-9][a-zA-Z0-9.-]*$/,
  alphaNumericOnly: /^[a-zA-Z0-9]+$/,

  // A search bar takes these as texts.
  numberAndAlpha: '[a-zA-Z0-9]{0,}',
  validateTallisBin: '[a-zA-Z0-9-]+$',

  // No screen uses these yet.
  validateAlSearch: '[a-zA-Z0-9-]{0,}',
  validCaseScan: /^\d*$/,
  numbLessThanThousand: /^(?!000$)\d{1,3}$/,
}
