import { nextTick, useTemplateRef } from 'vue'

/** For the footer of a form whose act tells what is missing: the first hint on the page comes into sight. */
export function usePress(page: string, act: () => unknown) {
  const scroller = useTemplateRef<HTMLElement>(page)
  return async () => {
    void act()
    await nextTick()
    const hint = scroller.value?.querySelector<HTMLElement>('.bad')
    if (hint) scroller.value!.scrollTop = hint.offsetTop - scroller.value!.clientHeight / 2
  }
}
