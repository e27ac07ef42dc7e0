import type { Screen } from '@/ORU_Mobile/core/screens/screen'

/** A form that is done is over, also for whoever left it meanwhile and comes back. */
export function leave(screen: Screen, go: () => void) {
  if (screen.inFront) go()
  else screen.onEntered(go)
}
