import { isMC40 } from './device-type'

const PAUSE_MS = 1000
let lastRun = -Infinity

export const $mc40Hacks = {
  /** Redraws what is scrolled: the store scanner's web view would leave it as it was first drawn. */
  fixIonContentScrolling({ currentTarget, timeStamp }: Event) {
    if (!isMC40() || timeStamp - lastRun < PAUSE_MS) return
    lastRun = timeStamp
    const { style } = currentTarget as HTMLElement
    style.display = style.display ? '' : 'block'
  },
}
