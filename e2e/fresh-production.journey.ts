/*
 * Records what the bakery made, first through the screen of a single item and then through a list
 * with a field for each item. The produced and remaining quantities and the requests show whether
 * the amounts arrived.
 */
import { expect, test } from './journey'

test('the bakery records its production, item by item and several at once', async ({ app, simulator }) => {
  const { page } = app
  // The clock is set before the app starts, because the shift on the screen and the date in the
  // requests depend on it.
  await page.clock.install({ time: new Date('2025-12-19T12:00:00') })
  await app.startSalesFloorTool()
  await app.screen('main-sales-floor-tool').getByText('Fresh Production').click()
  const categories = app.screen('fresh-production-department-selection')
  await categories.getByText('Bakery', { exact: true }).click()
  const items = app.screen('fresh-production-item-selection')
  const bread = items.getByRole('button', { name: 'French Bread' })
  await expect(bread).toContainText(/Midday Shift\s*Planned\s*10\s*Produced\s*0\s*Remaining\s*10/)

  await bread.click()
  const item = app.screen('fresh-production-item-production')
  await app.type(item.getByRole('textbox'), '4')
  await item.getByRole('button', { name: 'PRODUCE ORDER' }).click()
  await expect(page.getByRole('dialog')).toContainText('Please print 4 labels for PLU 321')
  await page.getByRole('button', { name: 'OK' }).click()
  // Of the 10 planned, 4 are made and 6 remain.
  await expect(bread).toContainText(/Produced\s*4\s*Remaining\s*6/)

  await app.pressBack()
  await categories.getByText('Bakery Breakout').click()
  const breakout = app.screen('fresh-production-item-list-production')
  await app.type(breakout.getByRole('textbox').nth(1), '3')
  await app.type(breakout.getByRole('textbox').nth(3), '0.5')
  await breakout.getByRole('button', { name: 'PRODUCE ORDERS' }).click()
  await expect(page.getByText('Orders Produced.')).toBeVisible()
  await expect(breakout.getByRole('textbox').nth(1)).toHaveValue('')
  const updates = (await simulator.requests()).filter(({ method }) => method === 'PUT')
  // Just the two filled fields lead to a PUT, with the amount at the end of its path: 3 and 0.5.
  // Empty fields send nothing.
  expect(updates.map(({ url }) => url.split('/2025-12-19/')[1])).toEqual(['555/6/3', '557/6/0.5'])
})
