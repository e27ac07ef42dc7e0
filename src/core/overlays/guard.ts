import { onMounted, onUnmounted, watch, type Ref } from 'vue'
import { layers, topLayer } from './layers'

/** A wait leaves the focus where it is: there is nothing to type in it. */
const topWithFocus = () => layers[layers.length - 1]

/** Keeps focus and keys away from what an overlay covers, and gives the focus back afterwards. */
export function guardWhatIsCovered(overlays: Ref<HTMLElement | undefined>) {
  let focusOfPage: HTMLElement | null = null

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
    if (!isWaited || !['Enter', ' '].includes(event.key)) return
    event.preventDefault()
    event.stopPropagation()
  }

  onMounted(() => {
    document.addEventListener('focusin', onFocus)
    document.addEventListener('keydown', onKey, true)
  })
  onUnmounted(() => {
    document.removeEventListener('focusin', onFocus)
    document.removeEventListener('keydown', onKey, true)
  })
}
