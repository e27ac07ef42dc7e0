import type { enterStore } from '../test-kit'

/** A colleague changes something that the associate has on the screen already. */
export interface Colleagues {
  job: string
  /** Changes to the simulated store that the test needs. */
  store?: Parameters<typeof enterStore>[0]
  before?: () => void
  /** Opens the screen, and does all steps before the one that sends the change. */
  prepare: () => Promise<unknown>
  /** Changes the store, as the colleague would do now. */
  colleague: () => void
  /** The tap or the scan that sends the change. */
  send: () => Promise<unknown>
  /** The text that the associate reads then. */
  reads: RegExp | string
  /** The associate's next steps. */
  goOn?: () => Promise<unknown>
  /** Returns what is to be compared in the end, mostly of the store. `is` is the expected value. */
  has: () => unknown
  is: unknown
}
