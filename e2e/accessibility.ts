import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

/** What has come into view since the last look, once nothing is waited for. Messages come and go as they like. */
const NEW = '#app:not(:has(.waiting)) :not(.icon *, .toasts, .toasts *, [data-looked-at])'

/**
 * Whether everybody can use what a journey brings onto the screen. Before its next step, or what it expects next,
 * whatever is new is looked at. Answers how to ask in the end what was wrong.
 */
export async function watchAccessibility(page: Page): Promise<() => Promise<string[]>> {
  const found = new Set<string>()
  const anythingNew = page.locator(NEW).filter({ visible: true }).first()

  async function look() {
    const { state, isKnown } = await page.evaluate(prepare)
    const checker = new AxeBuilder({ page, axeSource: isKnown ? ';' : undefined })
    const { violations } = await checker
      .setLegacyMode() // Without it, each look opens a page of its own.
      .include('#app')
      .exclude('.toasts')
      // Scanners are worked with gloves and in haste: a page that zooms by mistake is in the way.
      .options({ resultTypes: ['violations'], rules: { 'meta-viewport': { enabled: false } } })
      .analyze()
    for (const { id, help, nodes } of violations)
      for (const { html } of nodes) found.add(`${state}: ${withoutMarks(html)}\n  ${help} (${id})`)
  }

  await page.addLocatorHandler(anythingNew, look, { noWaitAfter: true })
  return async () => {
    if (await anythingNew.isVisible()) await look()
    return [...found]
  }
}

/** Marks what is in view, and ends what fades in: half-way, nothing has its colours. */
function prepare() {
  for (const animation of document.getAnimations()) {
    const { activeDuration } = animation.effect!.getComputedTiming()
    if (activeDuration && activeDuration !== Infinity) animation.finish()
  }
  const inView = [...document.querySelectorAll<HTMLElement>('#app *')].filter((element) =>
    element.checkVisibility(),
  )
  for (const element of inView) element.setAttribute('data-looked-at', '')
  const screens = inView.filter((element) => element.matches('.screen'))
  return { state: screens.pop()?.dataset.state, isKnown: 'axe' in window }
}

const withoutMarks = (html: string) => html.replace(/ data-(v-\w+|looked-at)=""/g, '').slice(0, 200)
