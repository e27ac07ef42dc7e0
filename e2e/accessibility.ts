import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

/**
 * Matches elements that have appeared since the last check, but only while the app isn't waiting. Short messages
 * don't count.
 */
const NEW = '#app:not(:has(.waiting)) :not(.icon *, .toasts, .toasts *, [data-looked-at])'

/**
 * Checks the accessibility of everything that a journey brings onto the screen. New elements are checked before the
 * journey's next action or expectation. Returns a function that lists all faults at the end.
 */
export async function watchAccessibility(page: Page): Promise<() => Promise<string[]>> {
  const found = new Set<string>()
  const anythingNew = page.locator(NEW).filter({ visible: true }).first()

  async function look() {
    const { state, isKnown } = await page.evaluate(prepare)
    const checker = new AxeBuilder({ page, axeSource: isKnown ? ';' : undefined })
    const { violations } = await checker
      .setLegacyMode() // Otherwise each check opens a page of its own.
      .include('#app')
      .exclude('.toasts')
      // This rule forbids to turn off zooming. The app does so, because associates with gloves would zoom by mistake.
      .options({ resultTypes: ['violations'], rules: { 'meta-viewport': { enabled: false } } })
      .analyze()
    for (const { id, help, nodes } of violations)
      for (const { html } of nodes) found.add(`${state}: ${withoutMarks(html)}\n  ${help} (${id})`)
    for (const html of await page.evaluate(faintFields))
      found.add(`${state}: ${withoutMarks(html)}\n  The outline of a field must have a contrast of 3 : 1`)
  }

  async function lookUnlessLeft() {
    try {
      await look()
    } catch (error) {
      // If the app has left the page during the check, nothing that was marked is there, and nothing left to check.
      if (await page.locator('[data-looked-at]').count()) throw error
    }
  }

  await page.addLocatorHandler(anythingNew, lookUnlessLeft, { noWaitAfter: true })
  return async () => {
    if (await anythingNew.isVisible()) await lookUnlessLeft()
    return [...found]
  }
}

/**
 * Marks all visible elements as checked. Ends running animations first, because half-faded elements have wrong
 * colours.
 */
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

/**
 * Finds visible fields with a faint outline. The outline has to stand out from the field or from its surroundings.
 */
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
