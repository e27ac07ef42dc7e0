import { attempt } from './attempt'

interface Host {
  sendHALYARDevent?: (kind: 'click', event: string, data?: unknown) => void
}

/** Whether the app runs inside the host container. */
export const isHalyard = () => Boolean((window as Host).sendHALYARDevent)

/** Returns false if the host container has refused the event. */
export function triggerHalyard(event: string, data?: unknown): boolean {
  console.log("sending 'click' for node", event, 'and data', data)
  const told = attempt(`tell the host container "${event}"`, () => {
    ;(window as Host).sendHALYARDevent!('click', event, data)
    return true
  })
  return !!told
}
