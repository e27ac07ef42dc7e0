import { list } from '@/back-end/adapters/base'

/** The records of a list, whether several were sent, one alone, or something empty in their place. */
export const entries = <T = any>(sent: T | readonly T[] | '' | null | undefined): T[] =>
  list<any>(sent).filter((entry) => entry && Object.keys(entry).length)
