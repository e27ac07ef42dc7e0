import { computed, onBeforeUnmount, shallowRef, watch, type Ref } from 'vue'
import { useBack } from '@/core/screens/use-screen'

/** The content of the open row. Only one row is open at a time. */
const openRow = shallowRef<HTMLElement>()

/**
 * Opens and closes a row that has this content. The next tap on the page closes it. On the content, that tap does
 * nothing else.
 */
export function useOpenRow(content: Ref<HTMLElement | undefined>) {
  const isOpen = computed(() => !!content.value && openRow.value === content.value)

  const open = () => (openRow.value = content.value)

  function close() {
    const wasOpen = isOpen.value
    if (wasOpen) openRow.value = undefined
    return wasOpen
  }

  function onTap(event: Event) {
    const tapped = event.target as Element
    // Dialogs and messages lie over the page.
    if (tapped.closest('.overlays')) return
    if (content.value!.contains(tapped)) event.stopPropagation()
    close()
  }

  watch(isOpen, (isOpen, _, onCleanup) => {
    if (!isOpen) return
    // iPhones report a tap on plain text only if an element around it listens, and the document is none.
    const page = document.querySelector('#app')!
    page.addEventListener('click', onTap, true)
    onCleanup(() => page.removeEventListener('click', onTap, true))
  })
  useBack(close)
  onBeforeUnmount(close)

  return { isOpen, open, close }
}
