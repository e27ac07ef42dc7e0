import { quantityOf } from '@/core/formats/quantity'
import { known } from './audit-task'
import { entries } from './entries'

/** Reads a record whose numbers may arrive as texts. A missing number is 0, and an invalid one is undefined. */
export const withNumbers =
  <T>(...names: (keyof T)[]) =>
  (sent: object): T => {
    const record = known<any>(sent)
    return { ...record, ...Object.fromEntries(names.map((name) => [name, quantityOf(record[name] ?? 0)])) }
  }

/** Finds the record with these numbers, which arrives alone or in a list. */
export const only =
  <T>(...names: (keyof T)[]) =>
  (sent: object): T => {
    const record = entries<object>(sent).find((one) => names.some((name) => name in one))
    if (!record) throw new Error(`there is no ${names.join(', ')}`)
    return withNumbers<T>(...names)(record)
  }
