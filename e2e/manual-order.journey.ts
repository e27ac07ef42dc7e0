/*
 * Orders an item from its item screen and checks both the order and the route of the requests. The
 * log is cleared after the start, so the last check covers everything from the scan onwards.
 */
import { expect, test } from './journey'

test('on a personal device, an item is ordered by the case through the gateway only', async ({
  app,
  simulator,
}) => {
  await simulator.store({ device: 'personal' })
  await app.startSalesFloorTool()
  await simulator.forget()
  await app.scan('012345678905')
  const item = app.screen('item-lookup')
  await expect(item).toContainText('If ordered today, estimated arrival is')
  await item.getByRole('button', { name: 'Order Item' }).click()

  const order = app.screen('manual-order-main')
  await order.getByRole('button', { name: 'Increase' }).click()
  await expect(order).toContainText('24 Eaches')
  await order.getByRole('button', { name: 'PLACE ORDER' }).click()
  await expect(app.page.getByText('Your order has been placed')).toBeVisible()
  await expect(item).toBeVisible()
  const [placed] = await simulator.requests('placeManualOrder')
  // The request carries the 24 eaches shown on the screen, not a number of cases. The comparison
  // is exact, so an additional field would fail.
  expect(JSON.parse(placed!.body).placeManualOrder.orderRequestDetails).toEqual({
    orderItem: { itemNbr: '123456' },
    requestedOrderQty: 24,
  })
  const asked = await simulator.requests()
  // Requests to the log service are the one exception to the gateway.
  expect(asked.every(({ url }) => url.startsWith('https://gateway.') || url.includes('logs.'))).toBe(true)
})
