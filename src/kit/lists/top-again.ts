import { useTemplateRef, watch } from 'vue'

/** Shows the top of what scrolls again whenever something becomes another. The part of the page is told by its ref. */
export function useTopAgain(part: string, changing: () => unknown) {
  const page = useTemplateRef<HTMLElement>(part)
  watch(changing, () => (page.value!.scrollTop = 0))
}
