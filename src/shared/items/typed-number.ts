import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith, wasCancelled, type ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { unlogged } from '@/kit/ask-back-end'

/**
 * Looks up the number that the associate has typed. A printed barcode ends in a check digit, but the back end's
 * numbers have none. So if no item has the typed number, it is looked up again without its last digit.
 */
export async function lookUpTyped<T>(
  typed: string | number,
  lookUp: (upc: number) => Promise<T>,
): Promise<T> {
  try {
    return await lookUp(wantedUpc(typed))
  } catch (failure) {
    const scanned = asScanned(typed)
    if (!scanned || !isOnNoFile(failure)) throw failure
    return lookUp(scanned)
  }
}

/**
 * Converts a typed number to the value that a scan would have, for screens that treat both alike. If an item has
 * exactly the typed number, that stays as it is. If the associate cancels, the promise never settles, like that of a
 * closed search bar.
 */
export async function typedAsScanned(typed: string): Promise<string> {
  const scanned = asScanned(typed)
  if (!scanned) return typed
  try {
    // Like a scan, the number may be for something that the screen records next.
    const item = unlogged(PickingServicesPublic.GetOruItemInfoForUPC, { upc: Number(typed) })
    await $oruLoading.during(item, { isChange: true })
  } catch (failure) {
    if (wasCancelled(failure)) return new Promise(() => {})
    if (isOnNoFile(failure)) return String(scanned)
  }
  return typed
}

/** Whether the back end knows no such item. Other failures don't tell. */
export const isOnNoFile = (failure: unknown) => failedWith(failure, 404) || failedWith(failure, 400)

/** Removes the check digit of a typed barcode. Returns undefined if the last digit is no valid check digit. */
export function asScanned(typed: string | number): number | undefined {
  // Barcodes have at least eight digits. Barcodes of more than 13 digits keep all of them in a scan.
  const [, digits, last] = /^(\d{7,12})(\d)$/.exec(String(typed)) ?? []
  return digits && checkDigitOf(digits) === Number(last) ? Number(digits) : undefined
}

/**
 * The UPC as a number, without leading zeros. Undefined for 0 and for anything but digits. Also undefined for more
 * than 14 digits: no item has such a number, and rounding could turn it into another item's.
 */
export function upcOf(code: string | number): number | undefined {
  const [, digits] = /^0*(\d{1,14})$/.exec(String(code)) ?? []
  return Number(digits) || undefined
}

/** Like `upcOf`, but fails like the lookup of an unknown item if the code can't be a UPC. */
export function wantedUpc(code: string | number): number {
  const upc = upcOf(code)
  if (!upc) throw { errorCode: 404 } satisfies ServiceError
  return upc
}

/** The GS1 check digit. From the right, the digits are weighted by 3 and 1 in turn. */
export function checkDigitOf(upc: string | number): number {
  const sum = [...String(upc)]
    .reverse()
    .reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 1 : 3), 0)
  return (10 - (sum % 10)) % 10
}
