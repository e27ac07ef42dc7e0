import { attempt } from './attempt'

interface Host {
  sendHALYARDevent?: (kind: 'click', event: string, data?: unknown) => void
}

/** Whether the app runs inside the host container. */
export const isHalyard = () => Boolean((window as Host).sendHALYARDevent)

export function triggerHalyard(event: string, data?: unknown) {
  console.log("sending 'click' for node", event, 'and data', data)
  attempt(`tell the host container "${event}"`, () =>
    (window as Host).sendHALYARDevent!('click', event, data),
  )
}
