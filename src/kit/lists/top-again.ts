import { useTemplateRef, watch } from 'vue'

/** Scrolls a part of the page back to the top whenever `changing` returns another value. `part` is its template ref. */
export function useTopAgain(part: string, changing: () => unknown) {
  const page = useTemplateRef<HTMLElement>(part)
  watch(changing, () => (page.value!.scrollTop = 0))
}
