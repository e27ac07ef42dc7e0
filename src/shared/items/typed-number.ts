import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith, wasCancelled, type ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { unlogged } from '@/kit/ask-back-end'

/**
 * Looks up what the associate has typed. As it is printed, a barcode ends in its check digit, which a scan leaves out:
 * what is on no file is looked up without it. A failed or cancelled lookup tells of no other item.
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
 * What was typed as a scan gives it, for screens that go on with both alike. An item of the very number that was typed
 * is the one that is meant. Like a search bar that is closed, it never settles when the associate gives up.
 */
export async function typedAsScanned(typed: string): Promise<string> {
  const scanned = asScanned(typed)
  if (!scanned) return typed
  try {
    await $oruLoading.during(unlogged(PickingServicesPublic.GetOruItemInfoForUPC, { upc: Number(typed) }))
  } catch (failure) {
    if (wasCancelled(failure)) return new Promise(() => {})
    if (isOnNoFile(failure)) return String(scanned)
  }
  return typed
}

/** The back end knows no such item. Any other failure says nothing of that. */
export const isOnNoFile = (failure: unknown) => failedWith(failure, 404) || failedWith(failure, 400)

/** A typed barcode as a scan gives it. Nothing for what doesn't end in the check digit of its other digits. */
export function asScanned(typed: string | number): number | undefined {
  // The shortest barcodes have eight digits. Shorter numbers are those of items, and longer ones are scanned as printed.
  const [, digits, last] = /^(\d{7,12})(\d)$/.exec(String(typed)) ?? []
  return digits && checkDigitOf(digits) === Number(last) ? Number(digits) : undefined
}

/**
 * The number that a barcode stands for, zeros in front aside. No item's number has more than 14 digits, and a longer one
 * would become that of another item: it is none, like 0 and what holds more than digits.
 */
export function upcOf(code: string | number): number | undefined {
  const [, digits] = /^0*(\d{1,14})$/.exec(String(code)) ?? []
  return Number(digits) || undefined
}

/** The same for a lookup, which fails as that of any other number that is on no file. */
export function wantedUpc(code: string | number): number {
  const upc = upcOf(code)
  if (!upc) throw { errorCode: 404 } satisfies ServiceError
  return upc
}

/** GS1: the digits count three times and once in turn, from the right. */
export function checkDigitOf(upc: string | number): number {
  const sum = [...String(upc)]
    .reverse()
    .reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 1 : 3), 0)
  return (10 - (sum % 10)) % 10
}
