import type { enterStore } from '../test-kit'

/** Two associates at one thing: the screen was opened before the colleague worked there. */
export interface Colleagues {
  job: string
  /** What the store has of its own, and what is true there before. */
  store?: Parameters<typeof enterStore>[0]
  before?: () => void
  /** As far as the last entry before the change is sent. */
  prepare: () => Promise<unknown>
  /** What the colleague does meanwhile, in the store. */
  colleague: () => void
  /** The tap or the scan that sends the change. */
  send: () => Promise<unknown>
  /** What the associate reads then. */
  reads: RegExp | string
  /** What they decide. */
  goOn?: () => Promise<unknown>
  /** What the store has in the end. */
  has: () => unknown
  is: unknown
}
