import { onMounted, onUnmounted, watch, type Ref } from 'vue'
import { on } from '../events'
import { layers, topLayer } from './layers'

/** The top layer that takes the focus. A wait does not take it, because it has no field. */
const topWithFocus = () => layers[layers.length - 1]

/** Keeps the focus and the keys away from the page that an overlay covers. Gives the focus back afterwards. */
export function guardWhatIsCovered(overlays: Ref<HTMLElement | undefined>) {
  let focusOfPage: HTMLElement | null = null

  function focusTopLayer() {
    const all = overlays.value!.querySelectorAll<HTMLElement>('.layer')
    const top = all[all.length - 1]
    // A field in the layer may have taken the focus already.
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

  /** If a covered screen moves its focus, that takes effect when the layer has closed. */
  function onFocus({ target }: FocusEvent) {
    const top = topWithFocus()
    if (!top || overlays.value!.contains(target as Node)) return
    focusOfPage = target as HTMLElement
    if (!top.overHeader) focusTopLayer()
  }

  /** While the app waits for an answer, Enter must not submit the same form again. */
  function onKey(event: KeyboardEvent) {
    const isWaited = topLayer()?.isWait && !(event.target as Element).closest('.waiting')
    if (!isWaited || !['Enter', ' '].includes(event.key)) return
    event.preventDefault()
    event.stopPropagation()
  }

  // What is typed after a scan doesn't belong to the former item.
  onUnmounted(on('scanned', () => (focusOfPage = null)))
  onMounted(() => {
    document.addEventListener('focusin', onFocus)
    document.addEventListener('keydown', onKey, true)
  })
  onUnmounted(() => {
    document.removeEventListener('focusin', onFocus)
    document.removeEventListener('keydown', onKey, true)
  })
}
