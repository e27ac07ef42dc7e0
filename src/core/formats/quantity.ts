import { round10 } from './helpers'

/** A number, or the text of one as a screen shows it, such as "2.50", or as the associate types it. */
export type ShownQuantity = number | string

/** The number that was typed or shown. An empty field, a lone point and what is no number are no quantity, not zero. */
export function quantityOf(shown: ShownQuantity | null | undefined): number | undefined {
  const quantity = /\d/.test(String(shown)) ? Number(shown) : NaN
  return Number.isNaN(quantity) ? undefined : quantity
}

/** In hundredths, free of binary drift. */
export const sum = (one: ShownQuantity, other: ShownQuantity) => round10(Number(one) + Number(other), -2)
