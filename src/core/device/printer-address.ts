/**
 * Whether a scan can be a printer. Whoever scans on without looking reads the next label of the shelf; a printer's
 * address has 12 digits and letters.
 */
export const isPrinterAddress = (scanned: string) => !/^\d+$/.test(scanned) || scanned.length === 12
