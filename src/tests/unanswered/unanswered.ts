import type { PlaceName } from '@/core/screens/place'
import type { enterStore } from '../test-kit'

/** The store makes a change, but its reply is lost. This is what the associate does then. */
export interface Unanswered {
  job: string
  /** Changes to the simulated store that the test needs. */
  store?: Parameters<typeof enterStore>[0]
  before?: () => void
  /** Does all steps up to the tap or scan that sends the change. */
  send: () => Promise<unknown>
  /** The screen that sends the change. */
  screen: PlaceName
  /** The operation whose reply is lost. The request must be sent only once. */
  operation: string
  /** True if the associate can't cancel the request. The connection breaks instead. */
  isAwaited?: boolean
  /** The message that names the change, and says what to do. */
  hint?: string | RegExp
  /** A colleague changes the same thing before the associate continues. */
  colleague?: () => void
  goOn?: () => Promise<unknown>
  /**
   * The text that the associate reads in the end. `has` returns what is to be compared then, mostly of the store, and
   * `is` is the expected value.
   */
  reads: RegExp | string
  has: () => unknown
  is: unknown
}
