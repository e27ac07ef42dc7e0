/*
 * Takes two audits through the app from beginning to end: a club's count of the pallets at one
 * place, and an overstock audit of scanned items. Both are entered with follow, which hands the
 * running app a URL naming the screen to open, so a test first sets the simulator's state, then
 * starts the app, then follows the link. The pallet test ends by checking which requests were
 * sent. The overstock test goes on from the finalized audit to its results.
 */
import { expect, test, type App } from './journey'

const oats = '012345678905'
const milk = '070010102414'
const honey = '070920120220'

/** Opens a screen by a link from another app. No menu of the app leads there. */
async function follow(app: App, navToState: string) {
  // The JSON travels inside a query parameter, so it has to be encoded: its quotes and braces, or
  // an ampersand, would otherwise break up the URL.
  const data = JSON.stringify({ parentAppName: 'Tasks', parentAppData: { navToState } })
  // The function runs in the page, where this module's variables don't exist, so the URL is passed
  // as an argument. handleOpenURL must already be on the window, or the call throws.
  await app.page.evaluate(
    (url) => (window as unknown as { handleOpenURL(url: string): void }).handleOpenURL(url),
    `inventory://?dataFromParentApp=${encodeURIComponent(data)}`,
  )
}

test('a club counts the pallets of a place one after the other', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18', device: 'personal', user: { domain: 'club' } })
  await app.start()
  await follow(app, 'palletAuditCategory')
  await app.screen('palletAuditCategory').getByText('Dry Goods').click()
  await app.screen('palletCountLocation').getByText('A12-3').click()
  const pallets = app.screen('palletCountPallets')
  // The place is followed by its number of open pallets: 3 now, 2 after a finalized count, and
  // still 2 after a cancelled one.
  await expect(pallets).toContainText(/A12-3\s*3/)
  // The operations are compared as an exact list at the end, so the record has to begin with the
  // first pallet.
  await simulator.forget()
  await pallets.getByText('860001').click()
  const count = app.screen('managePallet')
  await expect(count).toContainText('Rolled Oats')
  await app.scan(oats)
  await expect(count.locator('.swipe-row', { hasText: 'Rolled Oats' }).getByRole('textbox')).toHaveValue('25')
  // The message appears under the header, where it covers no quantity.
  await expect(page.locator('.toast.high', { hasText: 'updated the quantity to 25' })).toBeVisible()
  await count.getByRole('button', { name: 'Finalize' }).click()
  await expect(page.getByText('Please return pallet to A12-3')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByText('Pallet counted. Select the next one.')).toBeVisible()
  await expect(pallets).toContainText(/A12-3\s*2/)

  await pallets.getByText('860002').click()
  await expect(count).toContainText('Mac & Cheese')
  // Leaving through the menu in the middle of a count asks first. Confirming must give the pallet
  // back uncounted.
  await app.choose('Manage Pallet')
  await expect(page.getByText('Are you sure you want to cancel?')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(pallets).toContainText(/A12-3\s*2/)
  const requests = await simulator.requests()
  // On a personal device these counts may not use port 60402. Comparing with an empty list makes a
  // failure print the requests that did.
  expect(requests.filter(({ url }) => url.includes(':60402'))).toEqual([])
  // The order matters: a begun audit is closed by a finalize or a cancel before the next one
  // begins.
  const told = requests.map(({ operation }) => operation).filter((name) => name.endsWith('PalletAudit'))
  expect(told).toEqual(['beginPalletAudit', 'finalizePalletAudit', 'beginPalletAudit', 'cancelPalletAudit'])
})

test('overstock is audited, and the results are shown', async ({ app, simulator }) => {
  const { page } = app
  const needed = { onHandQty: 100, backroomQty: 100, shelfCapacityQty: 100 }
  // Stored UPCs have 11 digits and scanned ones 12, with the check digit last: 01234567890 is
  // scanned as 012345678905.
  await simulator.store({ items: ['01234567890', '07001010241'].map((upc) => ({ upc, ...needed })) })
  await app.start()
  await follow(app, 'overstockAuditMain')
  const audit = app.screen('overstockAuditMain')
  await expect(audit).toContainText('0 items scanned')
  // The oats come twice on purpose: a repeated scan counts as well, so four scans of three
  // products give 4. Waiting for the new total keeps a scan from overtaking the one before it.
  for (const [place, upc] of [oats, oats, honey, milk].entries()) {
    await app.scan(upc)
    await expect(audit).toContainText(`${place + 1} items scanned`)
  }
  await audit
    .locator('.swipe-row', { hasText: 'Milk' })
    .getByRole('button', { name: 'Mod Integrity' })
    .click()
  await audit.getByRole('button', { name: 'Finalize' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByText('Overstock Audit Finalized')).toBeVisible()
  await expect(audit).toContainText('0 items scanned')

  await page.getByRole('button', { name: 'More' }).click()
  await page.getByText('View Audit Report').click()
  const results = app.screen('overstockAuditResults')
  // The entry is found by the shape of its date, not by a fixed day, so the test doesn't depend on
  // when it runs.
  await results.getByText(/^\d\d\/\d\d - /).click()
  await page.getByRole('menuitem').nth(1).click()
  await results.locator('.list').getByText('All Departments').click()
  await app.screen('overstockAuditCatResults').locator('.list button').first().click()
  await expect(app.screen('overstockAuditItemView').locator('.swipe-row').first()).toContainText('UPC')
})
