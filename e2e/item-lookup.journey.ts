/*
 * Examines what a scan or a typed number does to the item screen, and which requests it causes.
 * Each test opens the scanning screen through the same helper, which hands back a locator for the
 * item screen before that screen is open; this works because a locator is resolved when it is
 * used. Where requests matter, the log is cleared after the start, and the visible result is
 * awaited before the log is read.
 */
import { expect, test, type App } from './journey'

const oats = '012345678905'
const macaroni = '070920103785'
/**
 * The scanned code without its last digit, the check digit. The tests use this form to change the
 * item in the store.
 */
const macaroniUpc = '07092010378'
const shouldFit = 'This item should fit on the shelf'

/**
 * The list serves as filter, as sort order and as expected result. A request sent twice would make
 * the filtered list longer than these four and fail the comparison.
 */
const lookups = ['getOruItemInfoForUpc', 'GetProductOffering', 'oruMightPick', 'setScanDate']

async function openTool(app: App, standIn?: string) {
  await app.startSalesFloorTool({ standIn })
  return app.screen('item-lookup')
}

test('a scan shows the item with its price and quantities, and sends each request once', async ({
  app,
  simulator,
}) => {
  const item = await openTool(app)
  await simulator.forget()
  await app.scan(oats)
  await expect(item.getByRole('heading', { name: 'Rolled Oats Wholegrain' })).toBeVisible()
  await expect(item).toContainText('$ 3.48')
  await expect(item).toContainText(/4\s*Bin\s*10\s*On Hand\s*6\s*Sales Floor/)
  await expect(item).toContainText('SHELF CAP 12')
  await item.getByText('View Details').first().click()
  await expect(item).toContainText('Item has pending picks (12)')

  const asked = (await simulator.requests()).filter(({ operation }) => lookups.includes(operation))
  // The requests are sent at the same time, so their order varies.
  asked.sort((one, other) => lookups.indexOf(one.operation) - lookups.indexOf(other.operation))
  expect(asked.map(({ operation }) => operation)).toEqual(lookups)
  // After sorting, place 0 is the first operation of the list whatever was sent first. The angle
  // brackets make sure that the value is the whole content of its element, 11 digits without the
  // check digit.
  expect(asked[0]!.body).toContain('>01234567890<')
  expect(asked[1]!.body).toContain('>01234567890<')
  expect(asked.every(({ url }) => url.includes(':60402/'))).toBe(true)
})

test('a personal device asks the gateway only', async ({ app, simulator }) => {
  await simulator.store({ device: 'personal' })
  const item = await openTool(app)
  await expect(app.page.getByRole('button', { name: 'SCAN', exact: true })).toBeVisible()
  await simulator.forget()
  await app.scan(oats)
  await expect(item).toContainText('$ 3.48')
  // The price can be on the screen before this request is logged, so counting the four lookups at
  // once could find three.
  await expect.poll(async () => (await simulator.requests('setScanDate')).length).toBe(1)
  const asked = (await simulator.requests()).filter(({ operation }) => lookups.includes(operation))
  // The length is checked as well, because every() is true for an empty list.
  expect(asked).toHaveLength(4)
  expect(asked.every(({ url }) => url.startsWith('https://gateway.'))).toBe(true)

  await simulator.store({ items: [{ upc: macaroniUpc, isRecalled: true }] })
  await app.scan(macaroni)
  // The button for the camera must not cover this one.
  await item.getByRole('button', { name: 'Close' }).click()
  await expect(item).not.toContainText('ITEM RECALL')
})

test('the app beeps once if a case fits on the shelf, and shows only the recall for a recalled item', async ({
  app,
  simulator,
}) => {
  const beeps: string[] = []
  // The beeps are read from the console of the page. The listener is attached before the app
  // opens, so that no beep is missed.
  app.page.on('console', (message) => /hears.*beep_notify/.test(message.text()) && beeps.push(message.text()))
  const item = await openTool(app, 'host')
  await app.scan(macaroni)
  await expect(app.page.getByText(shouldFit)).toBeVisible()
  expect(beeps).toHaveLength(1)

  await simulator.store({ items: [{ upc: macaroniUpc, isRecalled: true }] })
  await app.scan(macaroni)
  await expect(item).toContainText('ITEM RECALL')
  // The total of 2 includes the beep of the first scan, so the recalled item adds one beep of its
  // own.
  await expect.poll(() => beeps.length).toBe(2)
  await expect(app.page.getByText(shouldFit)).toHaveCount(0)

  await app.page.getByRole('button', { name: 'More' }).click()
  await app.page.getByText('Put Item on feature').click()
  const message = await app.page.locator('.toast', { hasText: 'Item added on feature' }).boundingBox()
  const bar = await item.getByRole('alert').boundingBox()
  // The coordinate y grows downwards, so the lower edge of the message may touch the upper edge of
  // the recall bar but not pass it.
  expect(message!.y + message!.height).toBeLessThanOrEqual(bar!.y)
  await item.getByRole('button', { name: 'Close' }).click()
  await expect(item).not.toContainText('ITEM RECALL')
})

test('a barcode that is no item is refused, and an item number can be typed', async ({ app, simulator }) => {
  const item = await openTool(app)
  await simulator.forget()
  await app.scan('*4711 ?', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByText('An error occurred while looking up the item')).toBeVisible()
  await app.page.getByRole('button', { name: 'Search' }).click()
  // Nothing was typed, so this covers the empty search. Neither it nor the unreadable barcode may
  // lead to a lookup.
  await app.page.keyboard.press('Enter')
  await expect(app.page.getByText('Please scan or enter item')).toBeVisible()
  expect(await simulator.requests('getOruItemInfoForUpc')).toEqual([])

  await app.page.getByRole('button', { name: 'Search' }).click()
  // The letter is left out, which gives 123456, the item number of the oats. The address then
  // carries the item's upc and not the typed number.
  await app.page.keyboard.type('12a3456')
  await app.page.keyboard.press('Enter')
  await expect(item).toContainText('Rolled Oats Wholegrain')
  await expect(app.page).toHaveURL(/upc=1234567890$/)
  await app.pressBack()
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
})
