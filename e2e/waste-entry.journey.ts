/*
 * Walks through waste entry in three settings: scans in a store, camera scans on a personal device
 * in a club, and an item typed in by hand. Each journey sets up or starts the simulated store,
 * drives the screens up to the "Waste Entry Created" message, and then reads the requests that the
 * simulator recorded. So both what the associate sees and what goes to the back end are checked.
 */
import { expect, test, type App } from './journey'

const oats = '012345678905'

const entryFor = (app: App) => app.screen('vesk-waste-item-entry')
const scanner = (app: App) => app.screen('vesk-waste-entry-scan')

/**
 * Leaves the app ready for the next item: it returns only when the scan screen is back, so callers
 * may scan again at once.
 */
async function writeOff(app: App, reason: string) {
  await entryFor(app).getByText(reason).click()
  await entryFor(app).getByRole('button', { name: 'Create Entry' }).click()
  await expect(app.page.getByText('Waste Entry Created')).toBeVisible()
  await expect(scanner(app)).toBeVisible()
}

test('damaged items are written off by their barcode or markdown label', async ({ app, simulator }) => {
  const markdown = { itemTypeClassification: 'Fresh' }
  await simulator.store({ site: '5722', country: 'UK', items: [{ upc: oats, markdown }] })
  await app.startSalesFloorTool()
  await app.screen('main-sales-floor-tool').getByText('Waste Entry').click()
  await expect(scanner(app)).toContainText('Scan Item')
  await app.scan(oats)
  await expect(entryFor(app)).toContainText(
    /Expired\s*Damaged\s*Split Pack\s*Out of Temperature\s*Packaging\s*Quality/,
  )
  await entryFor(app).getByRole('button', { name: 'Create Entry' }).click()
  // No reason is chosen yet, so the entry is refused. Ratio 1 demands that the whole hint is in
  // view, not just its edge.
  await expect(entryFor(app).getByText('Enter Reason')).toBeInViewport({ ratio: 1 })
  await app.type(entryFor(app).getByRole('textbox'), '3')
  await writeOff(app, 'Damaged')

  await app.scan('4990000123', 'LABEL-TYPE-CODE128')
  await expect(entryFor(app)).toContainText('1.99')
  await writeOff(app, 'Expired')

  const sent = async (operation: string) =>
    (await simulator.requests(operation)).map(({ body }) => JSON.parse(body))
  const place = { marketNbr: 935, regionNbr: 75, subdivNbr: 'L', baseDivNbr: 1 }
  // Matching against an array also fixes the number and order of requests: exactly two, with
  // iterations 1 and 2.
  expect(await sent('getConfigurationSummary')).toMatchObject([
    { configHierSelection: place, iteration: 1 },
    { configHierSelection: place, iteration: 2 },
  ])
  // The typed quantity of 3 arrives as both itemQty and totalQuantity. The item's own barcode goes
  // out as null, while the markdown label sends its code and the 1.99 shown on screen as
  // originalPrice.
  expect(await sent('wasteEntry')).toMatchObject([
    { eventCode: 1600, barcode: null, damageCode: 4, itemQty: 3, totalQuantity: 3, sellPrice: 0 },
    { eventCode: 1814, barcode: '4990000123', damageCode: 8, originalPrice: 1.99 },
  ])
})

test('in a club, the camera of a personal device scans the item', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ site: '6321', division: '18', device: 'personal', user: { domain: 'club' } })
  await app.startSalesFloorTool({ standIn: 'native' })
  // Drops the requests of the start, so that the checks below see only those of the two scans.
  await simulator.forget()
  await app.screen('main-sales-floor-tool').getByText('Waste Entry').click()
  for (const _ of ['first', 'second']) {
    // The wait begins before the click, because a message logged in between would otherwise be
    // missed.
    const opened = page.waitForEvent('console', (said) => said.text().includes('The camera is open'))
    await scanner(app).getByRole('button', { name: 'Scan' }).click()
    await opened
    await page.evaluate((value) => (window as any).standIn.scan(value, 'LABEL-TYPE-UPCA'), oats)
    await writeOff(app, 'Damaged')
  }
  const requests = (await simulator.requests()).filter(({ operation }) => operation !== 'collector')
  expect(requests.filter(({ url }) => url.includes(':60402'))).toEqual([])
  const searches = requests.filter(({ operation }) => operation === 'search')
  // One list checks two things: two scans of the same item cause a single search, and that search
  // carries no such header.
  expect(searches.map(({ headers }) => headers['kvt-svc-userid'])).toEqual([undefined])
})

test('an item that is not on file is entered by hand', async ({ app, simulator }) => {
  const { page } = app
  await app.startSalesFloorTool()
  await app.screen('main-sales-floor-tool').getByText('Waste Entry').click()
  await scanner(app).waitFor()
  await page.getByRole('button', { name: 'More' }).click()
  await page.getByText('Markdown to 0 Not on File').click()
  const form = app.screen('vesk-markdown-zero')
  await app.type(form.getByLabel('Item Description'), 'Jam')
  await app.type(form.getByLabel('Price'), '2.50')
  await app.type(form.getByLabel('Department'), '92')
  await form.getByLabel('Reason').selectOption('Not Stocked')
  // From here on only the entry itself counts: creating it must send nothing but usage records.
  await simulator.forget()
  await form.getByRole('button', { name: 'Create Entry' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Waste Entry Created')).toBeVisible()
  await expect(scanner(app)).toBeVisible()
  expect((await simulator.requests()).filter(({ operation }) => operation !== 'collector')).toEqual([])
})
