/*
 * Checks when the items of a cross-reference chain ask the store for their details. Both journeys
 * look up the same item and open its chain of 25. The first one has a normal screen and counts the
 * requests while it scrolls, the second has a screen so tall that nothing needs to scroll.
 */
import { expect, test, type App } from './journey'

const paper = '070130102417'
const detailsOf = 'getOruItemInfoForUpc'

test('a chain of 25 items loads the details of ten at once, and of the others when they come into view', async ({
  app,
  simulator,
}) => {
  await lookUp(app, paper)
  const item = app.screen('item-lookup')
  await expect(item).toContainText('$ 9.94')
  await simulator.forget()
  await item.getByText('Cross Ref').click()

  const chain = app.screen('items-in-xref')
  const rows = chain.getByRole('button')
  await expect(rows).toHaveCount(25)
  await expect(rows.nth(9)).toContainText('$')
  // The tenth row has its price by now, so the first ten requests have been made, and no eleventh
  // may have joined them.
  expect(await simulator.requests(detailsOf)).toHaveLength(10)

  await rows.last().scrollIntoViewIfNeeded()
  await expect(rows.last()).toContainText('$')
  await rows.first().scrollIntoViewIfNeeded()
  // Leaves time for a late repeat to show up. A repeated code would make the set smaller than the
  // list.
  await app.page.waitForTimeout(3500)
  const asked = (await simulator.requests(detailsOf)).map(({ body }) => /<ns:upc>(\d+)/.exec(body)![1])
  expect(new Set(asked).size).toBe(asked.length)

  await rows.nth(20).scrollIntoViewIfNeeded()
  const scrolled = () => chain.locator('.scroll').evaluate((list) => list.scrollTop)
  const place = await scrolled()
  const [price] = /\$\s[\d.]+/.exec(await rows.nth(20).innerText())!
  await rows.nth(20).click()
  await expect(app.screen('item-lookup').last()).toContainText(price)
  await app.pressBack()
  await expect(rows.nth(20)).toBeVisible()
  // The list returns to the exact pixel, not just to somewhere near the row.
  expect(await scrolled()).toBe(place)
  await app.pressBack()
  await expect(item).toContainText('$ 9.94')
})

test('a chain that fits on the screen loads all details without scrolling', async ({ app }) => {
  // With all rows in view there may be no scroll event, so loading must not depend on one.
  await app.page.setViewportSize({ width: 360, height: 1700 })
  await lookUp(app, paper)
  await app.page.getByText('Cross Ref').click()
  await expect(app.screen('items-in-xref').getByRole('button', { name: '$' })).toHaveCount(25)
})

async function lookUp(app: App, label: string) {
  await app.startSalesFloorTool()
  await app.scan(label)
}
