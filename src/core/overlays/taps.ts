import { onMounted, onUnmounted, shallowRef, watch } from 'vue'
import { on } from '../events'
import { front } from '../screens/history'
import { beginTap, topInSight } from './layers'

const SHIELD = '.under-thumb'
/** A layer that opened by itself covers its own buttons for a moment, but they lie under the thumb all the same. */
const COVERS = `${SHIELD}, .unasked`
const OUT_OF_SIGHT = -100
/** The place of a tap, and how far beside it the next one may be. A tap in a gap goes to the nearest button. */
const AROUND = [
  [0, 0],
  [0, -28],
  [0, 28],
  [-28, 0],
  [28, 0],
] as const

/** Where the last tap was, in pixels. After a scan or a movement of the finger, no second tap is expected there. */
export const thumb = { x: 0, y: OUT_OF_SIGHT }
const forgetThumb = () => (thumb.y = OUT_OF_SIGHT)
on('scanned', forgetThumb)

/** A second tap comes within this time after the first one, in milliseconds. */
const SECOND_TAP_MS = 450
/** Nobody reacts to a new button sooner than this. */
const REACTION_MS = 250

/** Where a shield lies for some milliseconds, because another button has come to lie under the thumb there. */
export const shield = shallowRef({ ...thumb, id: 0, lasts: 0 })

/**
 * Ignores a second tap at the place of the last one, if another button has come to lie there just now. Also ignores a
 * tap on what could not be seen yet, and on a button that was disabled when the press began. All else can be tapped as
 * soon as it is there.
 */
export function dropStrayTaps() {
  let tapped = buttonAt(thumb)
  let underThumb = tapped
  /** The coming look at a page that has changed. */
  let nextLook = 0
  let enabledAtPress: Set<Element> | undefined
  let seenSince = 0
  let tappedAt = 0

  /** The same button may be tapped as often as the associate likes, even if a wait covers it in between. */
  function look() {
    if (!nextLook) return
    nextLook = 0
    const there = buttonAt(thumb)
    if (!there.button || isSame(there, underThumb)) return
    underThumb = there
    const lasts = Math.max(REACTION_MS, tappedAt + SECOND_TAP_MS - performance.now())
    shield.value = { ...thumb, id: shield.value.id + 1, lasts }
  }

  function onChange() {
    if (thumb.y !== OUT_OF_SIGHT) nextLook ||= window.requestAnimationFrame(look)
  }

  function onPress() {
    // On a slow device, the change may not be visible yet.
    look()
    // The press itself may enable a button before the tap is complete, because a field loses the focus.
    enabledAtPress = new Set(document.querySelectorAll('button:enabled'))
  }

  /** On a slow device, the associate may have tapped before the new screen or layer was visible. */
  watch(
    // All waits look alike, so going from one to the next changes nothing for the associate.
    [front, () => topInSight()?.isWait || topInSight()],
    () => {
      seenSince = Infinity
      window.requestAnimationFrame(() => (seenSince = performance.now()))
    },
  )

  function onTap(event: MouseEvent) {
    const button = (event.target as Element).closest('button')
    const isByHand = event.isTrusted && event.detail > 0
    const wasDisabled = isByHand && !!button && enabledAtPress?.has(button) === false
    enabledAtPress = undefined
    const isSameAgain = isSame(nameOf(button), tapped)
    if (isByHand) {
      Object.assign(thumb, { x: event.clientX, y: event.clientY })
      tapped = underThumb = buttonAt(thumb)
      tappedAt = performance.now()
    }
    const wasUnseen = event.isTrusted && event.timeStamp < seenSince && !isSameAgain
    if (!wasDisabled && !wasUnseen) return beginTap()
    event.preventDefault()
    event.stopPropagation()
  }

  /** A stray tap must not take the keyboard from a field that the tap before it has opened. */
  function keepFocus(event: MouseEvent) {
    if ((event.target as Element).matches(SHIELD)) event.preventDefault()
  }

  const press = 'PointerEvent' in window ? 'pointerdown' : 'touchstart'
  const changes = new MutationObserver(onChange)
  onMounted(() => {
    const all = { childList: true, characterData: true, attributes: true, subtree: true }
    changes.observe(document.body, all)
    // The soft keyboard moves the footer, and a picture moves what is below it.
    window.addEventListener('resize', onChange)
    for (const name of ['scroll', 'load']) document.addEventListener(name, onChange, true)
    document.addEventListener(press, onPress, true)
    document.addEventListener('touchmove', forgetThumb, { passive: true, capture: true })
    document.addEventListener('mousedown', keepFocus)
    document.addEventListener('click', onTap, true)
  })
  onUnmounted(() => {
    changes.disconnect()
    window.cancelAnimationFrame(nextLook)
    window.removeEventListener('resize', onChange)
    for (const name of ['scroll', 'load']) document.removeEventListener(name, onChange, true)
    document.removeEventListener(press, onPress, true)
    document.removeEventListener('touchmove', forgetThumb, true)
    document.removeEventListener('mousedown', keepFocus)
    document.removeEventListener('click', onTap, true)
  })
}

function buttonAt({ x, y }: typeof thumb) {
  for (const [right, down] of AROUND) {
    const button = topAt(x + right, y + down)?.closest('button, a, label')
    if (button) return nameOf(button)
  }
  // A tap beside its buttons closes a menu, so that is like a button, too.
  return { button: topAt(x, y)?.closest('.layer'), name: undefined }
}

const topAt = (x: number, y: number) =>
  document.elementsFromPoint(x, y).find((element) => !element.matches(COVERS))

/**
 * Its name is part of a button, because one can become another: "Next" becomes "Complete". So is what it does next: a
 * menu entry that has shown its options would hide them.
 */
const nameOf = (button?: Element | null) => ({
  button,
  name: button && `${button.textContent} ${button.getAttribute('aria-expanded')}`,
})

const isSame = (one: ReturnType<typeof nameOf>, other: typeof one) =>
  !!one.button && one.button === other.button && one.name === other.name
