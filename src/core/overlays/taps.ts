import { onMounted, onUnmounted, ref, watch } from 'vue'
import { on } from '../events'
import { front } from '../screens/history'
import { layers, topInSight } from './layers'

/** The elements that a tap hits where a new screen or layer is still shielded. */
const SHIELDS = '.layer, .kv-footer, .under-thumb'

const OUT_OF_SIGHT = -100

/** Where the last tap was, in pixels. After a scan, no second tap is expected there. */
export const thumb = { x: 0, y: OUT_OF_SIGHT }
on('scanned', () => (thumb.y = OUT_OF_SIGHT))

/** Counts how often `shieldThumb` was called. Each time, the shield over the place of the last tap is drawn anew. */
export const shields = ref(0)

/** Ignores a second tap at the place of the last one for a moment, because something else has come to lie there. */
export const shieldThumb = () => void shields.value++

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

  // A dialog may open in the same moment in which the one before it closes.
  watch([front, () => layers[layers.length - 1]], shieldThumb)

  function onTap(event: MouseEvent) {
    const button = (event.target as Element).closest('button')
    const isByHand = event.isTrusted && event.detail > 0
    const isTooEarly = isByHand && !!button && enabledAtPress?.has(button) === false
    enabledAtPress = undefined
    if (isByHand) Object.assign(thumb, { x: event.clientX, y: event.clientY })
    if (!isTooEarly && !(event.isTrusted && event.timeStamp < seenSince)) return
    event.preventDefault()
    event.stopPropagation()
  }

  /** A stray tap must not take the keyboard from a field that the tap before it has opened. */
  function keepFocus(event: MouseEvent) {
    if ((event.target as Element).matches(SHIELDS)) event.preventDefault()
  }

  const press = 'PointerEvent' in window ? 'pointerdown' : 'touchstart'
  onMounted(() => {
    document.addEventListener(press, onPress, true)
    document.addEventListener('mousedown', keepFocus)
    document.addEventListener('click', onTap, true)
  })
  onUnmounted(() => {
    document.removeEventListener(press, onPress, true)
    document.removeEventListener('mousedown', keepFocus)
    document.removeEventListener('click', onTap, true)
  })
}
