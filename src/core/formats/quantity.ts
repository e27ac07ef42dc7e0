import { round10 } from './helpers'

/** A quantity as a number, or as the text that a screen shows or the associate types, such as "2.50". */
export type ShownQuantity = number | string

/** The number that was typed or shown. An empty field, a lone "." or any other text is undefined, never 0. */
export function quantityOf(shown: ShownQuantity | null | undefined): number | undefined {
  const quantity = /\d/.test(String(shown)) ? Number(shown) : NaN
  return Number.isNaN(quantity) ? undefined : quantity
}

/** The highest quantity that the back end takes. */
export const highestQuantity = (isWeight = false) => (isWeight ? 9999.99 : 9999)

/**
 * The number that was typed, if it can have only one meaning in all countries. Comma and point are both the decimal
 * sign, and nobody needs a third decimal: "1.500" is 1500 in Chile but 1.5 in Mexico, so it is undefined. "0.750", as
 * scales show it, can only be 0.75.
 */
export function typedNumber(typed: ShownQuantity | null | undefined): number | undefined {
  const written = String(typed).replace(',', '.')
  return /^(?=\.?\d)(\d*(\.\d{0,2})?|0?\.\d\d0)$/.test(written) ? Number(written) : undefined
}

/** A quantity as text. One that the server has left out is NaN and shows as a dash. */
export const orDash = (quantity: ShownQuantity) => (Number.isNaN(quantity) ? '–' : String(quantity))

/** Adds two quantities and rounds to two decimals, because binary fractions are not exact. */
export const sum = (one: ShownQuantity, other: ShownQuantity) => round10(Number(one) + Number(other), -2)
