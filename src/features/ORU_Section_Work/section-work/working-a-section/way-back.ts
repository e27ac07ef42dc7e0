import { logEvent } from './events'

/** The way back from a screen of section work, for its button and for every key. */
export const leavingBy = (leave: () => unknown) => () => {
  logEvent('GO_BACK', 'CLICKED')
  void leave()
}
