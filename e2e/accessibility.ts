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
    for (const html of await page.evaluate(faintFields))
      found.add(`${state}: ${withoutMarks(html)}\n  The outline of a field must have a contrast of 3 : 1`)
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

/** The fields in view whose outline is hard to see. It has to stand out from the field or from what is around it. */
function faintFields() {
  const luminance = (color: string) => {
    const [red, green, blue] = color.match(/[\d.]+/g)!.map((part) => (Number(part) / 255) ** 2.2)
    return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
  }
  const contrast = (one: string, other: string) => {
    const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b)
    return (light! + 0.05) / (dark! + 0.05)
  }
  const ground = (element: Element): string => {
    const { backgroundColor } = getComputedStyle(element)
    const isClear = backgroundColor === 'rgba(0, 0, 0, 0)'
    return isClear && element.parentElement ? ground(element.parentElement) : backgroundColor
  }
  const isFaint = (field: Element) => {
    const { borderBottomWidth, borderBottomColor } = getComputedStyle(field)
    const sides = [field, field.parentElement!].map((side) => contrast(borderBottomColor, ground(side)))
    return borderBottomWidth === '0px' || Math.max(...sides) < 3
  }
  return [...document.querySelectorAll('#app :is(.field, input, select, textarea):enabled')]
    .filter((field) => field.checkVisibility() && !field.matches('[type=range]') && isFaint(field))
    .map(({ outerHTML }) => outerHTML)
}

const withoutMarks = (html: string) => html.replace(/ data-(v-\w+|looked-at)=""/g, '').slice(0, 200)
