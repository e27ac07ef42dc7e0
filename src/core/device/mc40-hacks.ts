import { isMC40 } from './device-type'

const PAUSE_MS = 1000
let lastRun = -Infinity

export const $mc40Hacks = {
  /** Redraws scrolled content, because the web view of the store scanner does not do it by itself. */
  fixIonContentScrolling({ currentTarget, timeStamp }: Event) {
    if (!isMC40() || timeStamp - lastRun < PAUSE_MS) return
    lastRun = timeStamp
    const { style } = currentTarget as HTMLElement
    style.display = style.display ? '' : 'block'
  },
}
