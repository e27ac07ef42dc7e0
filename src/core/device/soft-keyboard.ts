import { readonly, ref } from 'vue'
import { attempt } from './attempt'
import { native } from './native'
import { publish } from './web-view'

const TAB = 9
const ENTER = 13

export const showKeyboard = () => void attempt('show the keyboard', () => window.showKeyboard?.())
export const hideKeyboard = () => void attempt('hide the keyboard', () => window.hideKeyboard?.())

/** Publishes the functions that show and hide the keyboard, unless the host container has its own. */
export function defineKeyboard() {
  const tell = (action: 'show' | 'hide') => () => {
    // The container may load this plugin after the app has started.
    const keyboard = native()?.keyboard
    if (keyboard) keyboard[action]()
    else console.log(`${action}Keyboard() called but not defined`)
  }
  if (!window.showKeyboard) publish({ showKeyboard: tell('show') })
  if (!window.hideKeyboard) publish({ hideKeyboard: tell('hide') })
}

/** False for an Enter that only confirms a composed word, as in Japanese: such a key press has another code. */
export const isEnter = ({ keyCode }: KeyboardEvent) => keyCode === ENTER

/** Enter and Tab end the entry in a field. */
export const endsEntry = (event: KeyboardEvent) => isEnter(event) || event.keyCode === TAB

/** Ends the entry in a field. What is typed next doesn't belong to it. */
export function leaveField() {
  ;(document.activeElement as HTMLElement | null)?.blur()
  hideKeyboard()
}

/** Handles a key press in a field that loses the focus on Enter and Tab. */
export function leaveOnEnter(event: KeyboardEvent) {
  if (!endsEntry(event)) return
  if (event.keyCode === TAB) event.preventDefault()
  leaveField()
}

/** In pixels. Any soft keyboard is higher than this, and the bars that a browser shows and hides are lower. */
const LOWEST_KEYBOARD = 120

/** A soft keyboard has closed this long after its field was left. */
const CLOSES_MS = 500

const open = ref(false)

/** Whether the soft keyboard takes room on the page: a field is being typed in, and the view has shrunk. */
export const softKeyboardOpen = readonly(open)

/** The tallest view seen at each width, so that turning the device does not count as a keyboard. */
const tallest = new Map<number, number>()

function look() {
  const height = window.visualViewport?.height ?? window.innerHeight
  const full = Math.max(tallest.get(window.innerWidth) ?? 0, height, window.innerHeight)
  tallest.set(window.innerWidth, full)
  open.value = isTypedIn(document.activeElement) && full - height > LOWEST_KEYBOARD
}

const isTypedIn = (element: Element | null) => !!element && /^(input|textarea)$/i.test(element.tagName)

// A field gets the focus before the keyboard opens, so `look` has seen the full height by then.
const view: EventTarget = window.visualViewport ?? window
view.addEventListener('resize', look)
document.addEventListener('focusin', ({ target }) => isTypedIn(target as Element) && look())
// Not at once: the footer would come back under the thumb, and take the tap that leaves the field.
document.addEventListener('focusout', () => setTimeout(look, CLOSES_MS))
