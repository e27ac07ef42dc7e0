import { round10 } from './helpers'

/**
 * A quantity as screens show it. Whole numbers and numbers with exactly two decimals stay numbers.
 * All others become texts with two decimals, such as "2.50".
 */
export function formatDecimal(value: number | string): number | string {
  const number = Number(value)
  const rounded = round10(number, -2)
  const staysAsItIs = Number.isInteger(number) || (rounded === number && round10(number, -1) !== number)
  return staysAsItIs || Number.isNaN(number) ? number : rounded.toFixed(2)
}
