import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'

/** A form that is done is over, also for whoever left it meanwhile and comes back. */
export function leave(screen: Screen, go: () => void) {
  if (screen.inFront) go()
  else screen.onEntered(go)
}

/** What is told of an item names it once its screen was left: another item may be in sight by then. */
export const toldOf =
  ({ description }: { description?: string }, screen: Screen) =>
  (key: TextKey) =>
    screen.inFront ? text(key) : `${text(key)} – ${description}`
