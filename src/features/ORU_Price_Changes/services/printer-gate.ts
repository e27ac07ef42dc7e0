import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import type { TextKey } from '@/core/text'
import { tellFailure } from './telling'

interface Gate {
  isOpen: () => boolean
  /** For which labels the printer is set up. */
  retailGroupDescription: string
  whenClosed: TextKey
  leave?: () => void
}

/**
 * Asked whenever a screen that prints is entered. Without a printer it leads to the printer's setup, and whoever comes
 * back without one cannot go on.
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
