import { round10 } from '@/core/formats/helpers'
import { checkDigitOf } from '@/shared/items/typed-number'
import { InvAudit } from './inventory-audit.constant'

/** The place of a task, as far as sorting needs it. */
interface TaskPlace {
  locationName: string
  seqNbr?: number
}

/** An item with its positions in the sequence of scans. */
interface Counted {
  countSequence: number[]
}

export const $invAuditUtil = {
  /** A single 0 stays 0. */
  removeCheckDigit: (upc: number | string): number => Math.trunc(Number(upc) / 10),

  /** No screen uses it alone. Most need `withCheckDigit`. */
  calculateCheckDigit: checkDigitOf,

  /** Adds the check digit to a UPC, because most services of the inventory expect it. */
  withCheckDigit: (upc: number): number => upc * 10 + checkDigitOf(upc),

  isShelfLabel: (scanned: number): boolean => /^4\d{10}$/.test(String(scanned)),

  /** The number of a tag. A tag's label has it in two parts: 00|5|12340|072 is tag 5072. */
  formatTag: (scanned: string): number =>
    parseInt(scanned.length === 11 ? scanned[2]! + scanned.slice(8) : scanned, 10),

  /** Whether items of this department are counted by scanning only. */
  isAQ1: (department: number | string | undefined): boolean =>
    InvAudit.AQ1Dept.includes(parseInt(String(department), 10)),

  /** Sorts items in the order in which they were scanned. Items without a scan come first. */
  editDetailsSort: <T extends Counted>(items: readonly T[]): T[] =>
    [...items].sort((one, other) => firstSequence(one) - firstSequence(other)),

  /**
   * Sorts places by their numbers: A2-5 before A10-2, 009/015/001 before 010/002/001. Tasks at one place are sorted
   * by their sequence number. Other names come last.
   */
  locationSort: <T>(rows: readonly T[], placeOf: (row: T) => TaskPlace): T[] =>
    [...rows].sort((one, other) => inOrder(placeOf(one), placeOf(other))),

  /** Formats an amount with two decimals: 0.126 becomes "0.13". */
  roundVal: (value: number | string): string => round10(value, -2).toFixed(2),
}

const firstSequence = ({ countSequence }: Counted) => countSequence[0] ?? 0

const naturally = new Intl.Collator('en', { numeric: true })

const inOrder = (one: TaskPlace, other: TaskPlace) =>
  Number(isOther(one)) - Number(isOther(other)) ||
  naturally.compare(one.locationName, other.locationName) ||
  (one.seqNbr ?? 0) - (other.seqNbr ?? 0)

const isOther = ({ locationName }: TaskPlace) => !/[-/]/.test(locationName)
