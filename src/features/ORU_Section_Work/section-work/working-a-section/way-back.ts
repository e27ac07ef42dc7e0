import { logEvent } from './events'

/** Logs the event whenever the associate leaves a screen of section work, by the header button or any back key. */
export const leavingBy = (leave: () => unknown) => () => {
  logEvent('GO_BACK', 'CLICKED')
  void leave()
}
