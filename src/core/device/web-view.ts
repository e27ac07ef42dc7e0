import { attempt } from './attempt'

/** In lower case, such as "fr-ca". Empty if the web view doesn't tell. */
export const languageOfDevice = () => (navigator.language ?? '').toLowerCase()

export const userAgent = () => navigator.userAgent

/** Some web views say "offline" although they are connected. An answer proves that, and they aren't believed again. */
let isBelieved = true
const saysOffline = () => isBelieved && navigator.onLine === false

/**
 * Call this before a request. The returned function tells whether the request has failed because the device had no
 * connection. If the connection was lost on the way, the server may have got the request, so that doesn't count.
 */
export function whetherOffline() {
  const wasOffline = saysOffline()
  return (isAnswered: boolean) => {
    const isOffline = wasOffline && saysOffline()
    if (isOffline && isAnswered) isBelieved = false
    return isOffline && !isAnswered
  }
}

/** Browsers refuse to lock the orientation. Devices do it. */
export function lockToPortrait() {
  const orientation = window.screen.orientation as { lock?: (to: string) => unknown } | undefined
  attempt('lock the screen to portrait', () => orientation?.lock?.('portrait-primary'))
}

/** Publishes names for the host container, plugins and parent apps. A container may have reserved some of them. */
export function publish(names: Partial<Window>) {
  for (const name in names) attempt(`publish ${name}`, () => (window[name] = names[name]!))
}
