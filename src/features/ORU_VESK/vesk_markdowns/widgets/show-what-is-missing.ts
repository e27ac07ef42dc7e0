import { nextTick } from 'vue'

/** Brings the first hint of a form into sight. */
export async function showWhatIsMissing(page: HTMLElement) {
  await nextTick()
  const hint = page.querySelector<HTMLElement>('.bad')
  if (hint) page.scrollTop = hint.offsetTop - page.clientHeight / 2
}
