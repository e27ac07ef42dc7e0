import { round10 } from '@/core/formats/helpers'
import { checkDigitOf } from '@/shared/items/typed-number'
import { InvAudit } from './inventory-audit.constant'

/** A place where a task's stock stands. */
interface TaskPlace {
  locationName: string
  seqNbr?: number
}

/** With the places in the sequence of scans at which the item was counted. */
interface Counted {
  countSequence: number[]
}

export const $invAuditUtil = {
  /** A lone 0 stays. */
  removeCheckDigit: (upc: number | string): number => Math.trunc(Number(upc) / 10),

  calculateCheckDigit: checkDigitOf,

  /** The UPC as the chain's services know it, with its check digit. */
  withCheckDigit: (upc: number): number => upc * 10 + checkDigitOf(upc),

  isShelfLabel: (scanned: number): boolean => /^4\d{10}$/.test(String(scanned)),

  /** The number of a tag. Its label carries it in two pieces: 00|5|12340|072. */
  formatTag: (scanned: string): number =>
    parseInt(scanned.length === 11 ? scanned[2]! + scanned.slice(8) : scanned, 10),

  /** Scan-only items are told by their department. */
  isAQ1: (department: number | string | undefined): boolean =>
    InvAudit.AQ1Dept.includes(parseInt(String(department), 10)),

  /** In the order in which the items were scanned. What nobody scanned stands first. */
  editDetailsSort: <T extends Counted>(items: readonly T[]): T[] =>
    [...items].sort((one, other) => firstSequence(one) - firstSequence(other)),

  /** A2-5 before A10-2, 009/015/001 before 010/002/001, tasks of one place in their sequence, other names last. */
  locationSort: <T>(rows: readonly T[], placeOf: (row: T) => TaskPlace): T[] =>
    [...rows].sort((one, other) => inOrder(placeOf(one), placeOf(other))),

  /** An amount with its cents: 0.126 → "0.13" */
  roundVal: (value: number | string): string => round10(value, -2).toFixed(2),
}

const firstSequence = ({ countSequence }: Counted) => countSequence[0] ?? 0

const naturally = new Intl.Collator('en', { numeric: true })

const inOrder = (one: TaskPlace, other: TaskPlace) =>
  Number(isOther(one)) - Number(isOther(other)) ||
  naturally.compare(one.locationName, other.locationName) ||
  (one.seqNbr ?? 0) - (other.seqNbr ?? 0)

const isOther = ({ locationName }: TaskPlace) => !/[-/]/.test(locationName)
