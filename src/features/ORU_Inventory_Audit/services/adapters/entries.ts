import { list } from '@/back-end/adapters/base'

/**
 * Turns a list from the back end into an array. The back end may send several records, a single one, or something
 * empty.
 */
export const entries = <T>(sent: T | readonly T[] | '' | null | undefined): T[] =>
  list<any>(sent).filter((entry) => entry && Object.keys(entry).length)
