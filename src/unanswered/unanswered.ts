import type { PlaceName } from '@/core/screens/place'
import type { enterStore } from '../test-kit'

/** A change that the store makes while its answer stays away, and what the associate does then. */
export interface Unanswered {
  job: string
  /** What the store has of its own, and what is true there before. */
  store?: Parameters<typeof enterStore>[0]
  before?: () => void
  /** As far as the tap or the scan that sends the change. */
  send: () => Promise<unknown>
  /** The screen from which it is sent. */
  screen: PlaceName
  /** The operation that stays without an answer. It goes out only once. */
  operation: string
  /** Nobody can give it up: the connection breaks. */
  isAwaited?: boolean
  /** What the associate reads of the change: what was sent, and what to do. */
  hint?: string | RegExp
  /** A colleague changes the same thing before the associate goes on. */
  colleague?: () => void
  goOn?: () => Promise<unknown>
  /** What the associate reads in the end, and what the store has. */
  reads: RegExp | string
  has: () => unknown
  is: unknown
}
