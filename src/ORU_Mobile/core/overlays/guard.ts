import { onMounted, onUnmounted, watch, type Ref } from 'vue'
import { layers, topLayer } from './layers'

/** A wait leaves the focus where it is: there is nothing to type in it. */
const topWithFocus = () => layers[layers.length - 1]

/** Keeps focus, keys and stray taps away from what an overlay covers, and gives the focus back afterwards. */
export function guardWhatIsCovered(overlays: Ref<HTMLElement | undefined>) {
  let focusOfPage: HTMLElement | null = null
  let seenSince = 0

  function focusTopLayer() {
    const all = overlays.value!.querySelectorAll<HTMLElement>('.layer')
    const top = all[all.length - 1]
    // A field in it may have taken the focus already.
    if (top && !top.contains(document.activeElement)) top.focus()
  }

  watch(
    () => !!topWithFocus(),
    (isOpen) => {
      if (isOpen) focusOfPage = document.activeElement as HTMLElement
    },
  )
  watch(topWithFocus, (top) => (top ? focusTopLayer() : focusOfPage?.focus({ preventScroll: true })), {
    flush: 'post',
  })

  /** A screen that moves its focus meanwhile has it once the layer has closed. */
  function onFocus({ target }: FocusEvent) {
    const top = topWithFocus()
    if (!top || overlays.value!.contains(target as Node)) return
    focusOfPage = target as HTMLElement
    if (!top.overHeader) focusTopLayer()
  }

  /** Enter must not submit again what the app is waiting for. */
  function onKey(event: KeyboardEvent) {
    const isWaited = topLayer()?.isWait && !(event.target as Element).closest('.waiting')
    if (isWaited && ['Enter', ' '].includes(event.key)) swallow(event)
  }

  /** On a busy device a tap may have been made before the change was seen. It was meant for what stood there then. */
  function onTap(event: MouseEvent) {
    if (event.isTrusted && event.timeStamp < seenSince) swallow(event)
  }
  watch(topLayer, () => {
    seenSince = Infinity
    window.requestAnimationFrame(() => (seenSince = performance.now()))
  })

  onMounted(() => {
    document.addEventListener('focusin', onFocus)
    document.addEventListener('keydown', onKey, true)
    document.addEventListener('click', onTap, true)
  })
  onUnmounted(() => {
    document.removeEventListener('focusin', onFocus)
    document.removeEventListener('keydown', onKey, true)
    document.removeEventListener('click', onTap, true)
  })
}

function swallow(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}
