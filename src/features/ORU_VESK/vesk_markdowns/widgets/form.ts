import { nextTick, useTemplateRef } from 'vue'

/** Wraps the action of a form's footer button: if fields are missing, scrolls the first hint about one into view. */
export function usePress(page: string, act: () => unknown) {
  const scroller = useTemplateRef<HTMLElement>(page)
  return async () => {
    void act()
    await nextTick()
    const hint = scroller.value?.querySelector<HTMLElement>('.bad')
    if (hint) scroller.value!.scrollTop = hint.offsetTop - scroller.value!.clientHeight / 2
  }
}
