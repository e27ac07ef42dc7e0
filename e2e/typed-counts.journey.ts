/*
 * Checks that corrected quantities reach the server as they were last typed, and that digits typed
 * without tapping a field count for nothing. A table describes screens that differ in how they are
 * opened, finished and reported, and a loop turns its entries into tests with the same typing.
 * Counts has a test of its own, because there the scan of the next item sends the number, not a
 * closing button.
 */
import { expect, test, type App } from './journey'

const LABEL = 'LABEL-TYPE-CODE128'
const OATS = '012345678905'
const NOODLES = '070920103789'
const TISSUES = '070130105159'
const NAPKINS = '070130107894'

/**
 * What the shared test needs to know about one screen. The record is spread into the store's data
 * before the items, so items given in it would be overwritten. After open, the test waits for the
 * button named by finish, so open itself need not wait for the list.
 */
interface List {
  screen: Parameters<App['screen']>[0]
  record?: object
  open(app: App): Promise<unknown>
  finish: string
  operation: string
  /** The quantities in a request, in the order of the items' numbers or of the list. */
  sent: RegExp
}

const lists: Record<string, List> = {
  Binning: {
    screen: 'binningMain',
    async open(app) {
      await app.choose('Binning')
      await app.screen('binningEnterBin').waitFor()
      await app.scan('B001002003', LABEL)
    },
    finish: 'Finalize',
    operation: 'binItem',
    sent: /binningQty>(\d+)</,
  },
  Auditing: {
    screen: 'auditingMain',
    async open(app) {
      await app.choose('Auditing')
      await app.screen('auditingDepts').getByText('Dry Goods').click()
      await app.screen('auditingBins').getByText('Case - Backroom').first().waitFor()
      await app.scan('B001001003', LABEL)
    },
    finish: 'Finalize',
    operation: 'finalizeAudit',
    sent: /auditQty>(\d+)</,
  },
  'Backroom Tool': {
    screen: 'backroomToolMain',
    async open(app) {
      await app.page.getByText('Backroom Tool').click()
      await app.screen('backroomToolStart').waitFor()
      await app.scan('B001001003', LABEL)
    },
    finish: 'Finalize Bin',
    operation: 'finalizeAudit',
    sent: /auditQty>(\d+)</,
  },
  'Manage Pallet': {
    screen: 'managePallet',
    record: { division: '18', user: { domain: 'club' } },
    async open(app) {
      await app.choose('Manage Pallet')
      await app.screen('managePalletSearch').waitFor()
      await app.scan('00880001', LABEL)
    },
    finish: 'Save',
    operation: 'ALUpdatePalletUPCQuantities',
    sent: /(?:quantity|qty)>(\d+)</i,
  },
}

for (const [name, { screen, record, open, finish, operation, sent }] of Object.entries(lists))
  test(`${name}: whoever corrects what they typed hands in what they meant`, async ({ app, simulator }) => {
    const { page } = app
    // The scanned labels have one digit more at the end: the item 01234567890 is found by
    // 012345678905.
    const items = ['01234567890', '07092010378'].map((upc) => ({ upc, shelfCapacityQty: 0 }))
    await simulator.store({ ...record, items })
    await app.start()
    await open(app)
    const list = app.screen(screen)
    const row = (item: string) =>
      list.locator('.swipe-row, .bin-item', { hasText: item }).getByRole('textbox').first()
    await expect(list.getByRole('button', { name: finish })).toBeVisible()

    await app.scan(OATS)
    await app.type(row('Rolled Oats'), '24')
    await app.type(row('Rolled Oats'), '36')
    await app.scan(NOODLES)
    // No tap, so these digits belong to no item.
    await expect(row('Mac & Cheese')).toBeVisible()
    await page.keyboard.type('5')
    await app.type(row('Mac & Cheese'), '17')
    // Changes 36 to 56.
    await row('Rolled Oats').click()
    // End puts the cursor behind 36, ArrowLeft moves it between 3 and 6, Backspace removes the 3,
    // and 5 takes its place.
    for (const key of ['End', 'ArrowLeft', 'Backspace', '5']) await page.keyboard.press(key)

    await list.getByRole('button', { name: finish }).click()
    const yes = page.getByRole('dialog').getByRole('button', { name: 'Yes' })
    // The confirmation may come late or not at all, and requests take time, so the whole block is
    // repeated until it passes. The quantities of all requests are put into one sorted list, so it
    // makes no difference whether one request carries both or two carry one each. A leftover 24 or
    // a stray 5 would make the list differ.
    await expect(async () => {
      if (await yes.isVisible()) await yes.click()
      const requests = await simulator.requests(operation)
      const quantities = requests.flatMap(({ body }) => [...body.matchAll(new RegExp(sent, 'g'))])
      expect(quantities.map(([, quantity]) => quantity).sort()).toEqual(['17', '56'])
    }).toPass()
  })

test('Counts: the next scan sends the corrected number, and keys without a tap count nothing', async ({
  app,
  simulator,
}) => {
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS'] })
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('13 Paper Goods').click()
  await app.screen('multi-sku-counts').getByText('Facial Tissues').waitFor()
  await app.scan(TISSUES)
  const item = app.screen('edit-inventory')
  // A locator is looked up anew at each use, so this one serves whichever item is open.
  const field = item.getByRole('textbox').first()
  await app.type(field, '24')
  await app.type(field, '36')
  await app.scan(NAPKINS)
  await expect(item).toContainText('Napkins')
  await app.page.keyboard.type('5')
  await app.type(field, '17')
  await app.scan(TISSUES)
  await expect(item).toContainText('Facial Tissues')
  const sent = async () =>
    (await simulator.requests('workCountException')).map(({ body }) => /salesFloorQty>(\d+)</.exec(body)?.[1])
  // The order counts here: 36 is sent by the scan of the napkins, 17 by the second scan of the
  // tissues.
  await expect.poll(sent).toEqual(['36', '17'])
})
