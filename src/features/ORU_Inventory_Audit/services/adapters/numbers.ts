import { quantityOf } from '@/core/formats/quantity'
import { known } from './audit-task'

/** Reads a record whose numbers may arrive as texts. A missing number is 0, and an invalid one is undefined. */
export const withNumbers =
  <T>(...names: (keyof T)[]) =>
  (sent: object): T => {
    const record = known<any>(sent)
    return { ...record, ...Object.fromEntries(names.map((name) => [name, quantityOf(record[name] ?? 0)])) }
  }
