import { onMounted, onUnmounted, watch } from 'vue'
import { on } from '../events'
import { topInSight } from './layers'

/** How far down the screen the last tap was, in pixels. It is -1 after a scan, when no second tap is expected there. */
export const thumb = { y: -1 }
on('scanned', () => (thumb.y = -1))

/** Ignores a tap on a layer that has only just appeared, and on a button that was disabled when the press began. */
export function dropStrayTaps() {
  let enabledAtPress: Set<Element> | undefined
  let seenSince = 0

  /** The press itself may enable a button before the tap is complete, for example because a field loses the focus. */
  const onPress = () => (enabledAtPress = new Set(document.querySelectorAll('button:enabled')))

  /** On a slow device, the associate may have tapped before the new layer was visible. */
  watch(
    // All waits look alike, so going from one to the next changes nothing for the associate.
    () => topInSight()?.isWait || topInSight(),
    () => {
      seenSince = Infinity
      window.requestAnimationFrame(() => (seenSince = performance.now()))
    },
  )

  function onTap(event: MouseEvent) {
    const button = (event.target as Element).closest('button')
    const isByHand = event.isTrusted && event.detail > 0
    const isTooEarly = isByHand && !!button && enabledAtPress?.has(button) === false
    enabledAtPress = undefined
    if (isByHand) thumb.y = event.clientY
    if (!isTooEarly && !(event.isTrusted && event.timeStamp < seenSince)) return
    event.preventDefault()
    event.stopPropagation()
  }

  const press = 'PointerEvent' in window ? 'pointerdown' : 'touchstart'
  onMounted(() => {
    document.addEventListener(press, onPress, true)
    document.addEventListener('click', onTap, true)
  })
  onUnmounted(() => {
    document.removeEventListener(press, onPress, true)
    document.removeEventListener('click', onTap, true)
  })
}
