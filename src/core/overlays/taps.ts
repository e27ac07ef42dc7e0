import { onMounted, onUnmounted, watch } from 'vue'
import { on } from '../events'
import { topInSight } from './layers'

/** How far down the screen the last tap was: a second one may follow there, unless the associate scans meanwhile. */
export const thumb = { y: -1 }
on('scanned', () => (thumb.y = -1))

/** Drops a tap that was meant for something else: for what stood there, or for a button that took none yet. */
export function dropStrayTaps() {
  let enabledAtPress: Set<Element> | undefined
  let seenSince = 0

  /** What the press does to the page, such as leaving a field, may enable a button before the tap is complete. */
  const onPress = () => (enabledAtPress = new Set(document.querySelectorAll('button:enabled')))

  /** On a busy device a tap may have been made before the change was seen. */
  watch(
    // One wait looks like the next.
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
