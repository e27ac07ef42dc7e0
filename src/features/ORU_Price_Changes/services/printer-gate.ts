import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import type { TextKey } from '@/core/text'
import { tellFailure } from './telling'

interface Gate {
  isOpen: () => boolean
  /** What the printer is set up for. */
  retailGroupDescription: string
  whenClosed: TextKey
  leave?: () => void
}

/**
 * Returns a function that a screen calls whenever it is entered. Without a printer, that function opens the printer
 * setup. If the associate returns without a printer, the screen closes.
 */
export function printerGate({ isOpen, retailGroupDescription, whenClosed, leave }: Gate): () => boolean {
  let hasAsked = false
  return () => {
    if (isOpen()) return true
    if (hasAsked) {
      tellFailure(whenClosed)
      if (leave) leave()
      else void screens.back()
    } else {
      hasAsked = true
      void $stateLoader.go('price-changes-printer-setup', { retailGroupDescription })
    }
    return false
  }
}
