import { expect, test, type App } from './journey'

const oats = '012345678905'
const macaroni = '070920103785'
const macaroniUpc = '07092010378'
const oliveOil = '070920109268'
const shouldFit = 'This item should fit on the shelf'

const lookups = ['getOruItemInfoForUpc', 'GetProductOffering', 'oruMightPick', 'setScanDate']

async function openTool(app: App, standIn?: string) {
  await app.startSalesFloorTool({ standIn })
  return app.screen('item-lookup')
}

test('a scan shows the item with its price and quantities, and asks for it once', async ({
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
  await item.getByText('View Details').click()
  await expect(item).toContainText('Item has pending picks (12)')

  const asked = (await simulator.requests()).filter(({ operation }) => lookups.includes(operation))
  // They travel side by side.
  asked.sort((one, other) => lookups.indexOf(one.operation) - lookups.indexOf(other.operation))
  expect(asked.map(({ operation }) => operation)).toEqual(lookups)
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
  await expect.poll(async () => (await simulator.requests('setScanDate')).length).toBe(1)
  const asked = (await simulator.requests()).filter(({ operation }) => lookups.includes(operation))
  expect(asked).toHaveLength(4)
  expect(asked.every(({ url }) => url.startsWith('https://gateway.'))).toBe(true)

  await simulator.store({ items: [{ upc: macaroniUpc, isRecalled: true }] })
  await app.scan(macaroni)
  // The camera's button must not lie over it.
  await item.getByRole('button', { name: 'Close' }).click()
  await expect(item).not.toContainText('ITEM RECALL')
})

test('one beep when a case fits on the shelf; a recalled item says so instead', async ({
  app,
  simulator,
}) => {
  const beeps: string[] = []
  app.page.on('console', (message) => /hears.*beep_notify/.test(message.text()) && beeps.push(message.text()))
  const item = await openTool(app, 'host')
  await app.scan(macaroni)
  await expect(app.page.getByText(shouldFit)).toBeVisible()
  expect(beeps).toHaveLength(1)

  await simulator.store({ items: [{ upc: macaroniUpc, isRecalled: true }] })
  await app.scan(macaroni)
  await expect(item).toContainText('ITEM RECALL')
  await expect.poll(() => beeps.length).toBe(2)
  await expect(app.page.getByText(shouldFit)).toHaveCount(0)
  await item.getByRole('button', { name: 'Close' }).click()
  await expect(item).not.toContainText('ITEM RECALL')
})

test('the shelf capacity is changed at once, or stays when the server refuses', async ({
  app,
  simulator,
}) => {
  const item = await openTool(app)
  await app.scan(oats)
  await changeShelfCap(app, 12, '18')
  await expect(app.page.getByText('Updates saved')).toBeVisible()
  await expect(item).toContainText('SHELF CAP 18')
  await app.scan(oats)
  await expect(item).toContainText('SHELF CAP 18')

  // More than any shelf takes.
  await changeShelfCap(app, 18, '9000')
  await expect(app.page.getByText('Unable to update shelf cap changes')).toBeVisible()
  await expect(item).toContainText('SHELF CAP 18')

  await simulator.forget()
  await changeShelfCap(app, 18, '18')
  await app.scan(oliveOil)
  await expect(item).toContainText('Olive Oil')
  expect(await simulator.requests('UpdateProductLocationCapacity')).toEqual([])
})

async function changeShelfCap(app: App, from: number, to: string) {
  await app.page.getByText(`SHELF CAP ${from}`).click()
  const dialog = app.page.getByRole('dialog')
  await expect(dialog).toContainText('Change Shelf Cap')
  await dialog.getByRole('textbox').fill(to)
  await dialog.getByRole('button', { name: 'SAVE' }).click()
}

test('an unknown item, a failed lookup and a cancelled one leave no figures', async ({ app, simulator }) => {
  const item = await openTool(app)
  await app.scan('099999000061')
  await expect(item).toContainText('Item not found')
  await expect(item).not.toContainText('Inventory')

  await simulator.spoil({ operation: 'getOruItemInfoForUpc', status: 500 })
  await app.scan(oats)
  await expect(item).toContainText('An error occurred while looking up the item')
  await expect(item).not.toContainText('Inventory')

  await simulator.spoil({ operation: 'getOruItemInfoForUpc', delay: 30000 })
  await app.scan(oats)
  await app.page.getByText('Cancel').click()
  await expect(item).not.toContainText('error')
  await app.scan(oats)
  await expect(item).toContainText('SHELF CAP')
})

test('nothing of an item shows after the next scan, however late its answers come', async ({
  app,
  simulator,
}) => {
  const item = await openTool(app)
  await simulator.store({ items: [{ upc: macaroniUpc, isRecalled: true }] })
  await simulator.spoil({ operation: 'GetProductOffering', delay: 1500 })
  await simulator.spoil({ operation: 'oruMightPick', delay: 1000 })
  await app.scan(macaroni)
  await expect(item).toContainText('Mac & Cheese')
  await app.page.getByRole('button', { name: 'Menu' }).click()
  await app.scan(oliveOil)
  await expect(item).toContainText('Olive Oil')
  await expect(app.page.getByRole('navigation')).toHaveCount(0)
  await app.page.waitForTimeout(2000)
  await expect(item).toContainText(/0\s*Bin\s*0\s*On Hand\s*0\s*Sales Floor/)
  await expect(item).not.toContainText(/Alerts|RECALL|Mac/)
  await expect(app.page.getByText(shouldFit)).toHaveCount(0)
})

test('what is no item is refused; an item number can be typed', async ({ app, simulator }) => {
  const item = await openTool(app)
  await simulator.forget()
  await app.scan('*4711 ?', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByText('An error occurred while looking up the item')).toBeVisible()
  await app.page.getByRole('button', { name: 'Search' }).click()
  await app.page.keyboard.press('Enter')
  await expect(app.page.getByText('Please scan or enter item')).toBeVisible()
  expect(await simulator.requests('getOruItemInfoForUpc')).toEqual([])

  await app.page.getByRole('button', { name: 'Search' }).click()
  await app.page.keyboard.type('12a3456')
  await app.page.keyboard.press('Enter')
  await expect(item).toContainText('Rolled Oats Wholegrain')
  await expect(app.page).toHaveURL(/upc=1234567890$/)
  await app.pressBack()
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
})

test('a club sees its own words, no pick check and no case pack', async ({ app, simulator }) => {
  await simulator.store({ site: '6321', division: '18' })
  const item = await openTool(app)
  await expect(app.screen('main-sales-floor-tool')).toContainText('Scan or enter UPC')
  await app.scan(oats)
  await expect(item).toContainText('Category 92')
  await expect(item).toContainText('Alerts')
  await expect(item).not.toContainText('Case Pack')
  expect(await simulator.requests('oruMightPick')).toEqual([])
  expect(await simulator.requests('setScanDate')).toEqual([])
})
