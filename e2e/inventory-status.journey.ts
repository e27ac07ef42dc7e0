/*
 * Reaches the figures of a running inventory by three routes: down from zones to tags and items,
 * down from the list of counters, and through a link from another app. Each test stores the same
 * audit before the start and then goes from screen to screen, so a step works only if the one
 * before it opened the right place. The first test also replaces an answer with a list of 45 tags,
 * which is long enough to check scrolling and the position after going back.
 */
import { expect, test } from './journey'

const inventoryDay = { audits: [{ id: 'A2', status: 'INPROGRESS' }] }

test('the inventory’s status is shown by zone, by tag and by item', async ({ app, simulator }) => {
  await simulator.store(inventoryDay)
  await app.start()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Inventory Status' }).click()
  const status = app.screen('annualAuditMAPM')
  await expect(status).toContainText(/100%\s*Service Count.*%\s*Recounts/)
  await status.getByRole('button', { name: 'View Zones' }).click()

  const zones = app.screen('annualAuditInventoryStatusZone')
  await zones.getByRole('button', { name: 'All Zones' }).click()
  await zones.getByText('Aisle 92').click()
  await zones.getByText('Aisle 12').click()
  await zones.getByRole('button', { name: 'Filter', exact: true }).click()
  // Aisle 92 was tapped first, yet Aisle 12 has to come first, so the order of the taps does not
  // decide the order of the list. Unlike toContainText, this check also fails on any further
  // heading.
  await expect(zones.locator('article h2')).toHaveText(['Aisle 12', 'Aisle 92'])
  await expect(zones).toContainText('Filtered Zones')

  // The numbers run downwards, from 5078 at place 0 to 5034 at place 44. The screen must therefore
  // sort them itself to show 5034 first. Place 43 is odd, so tag 5035 is uncounted and, as the
  // second article, must not offer its details.
  const tagInventoryStatus = Array.from({ length: 45 }, (_, place) => ({
    tagid: 5078 - place,
    counted: place % 2 ? 'N' : 'Y',
    recountCompleted: 1,
  }))
  // The answer has to be replaced before the tap on the next line asks for the tags.
  await simulator.spoil({ operation: '1', body: { tagInventoryStatus } })
  await zones.getByRole('button', { name: 'VIEW TAGS Aisle 92' }).click()

  const tags = app.screen('annualAuditInventoryStatusTag')
  await expect(tags).toContainText('45 of 45 Complete')
  await expect(tags.locator('article').first()).toContainText(/Tag\s+5034.*TAG DETAILS/s)
  await expect(tags.locator('article').nth(1)).not.toContainText('TAG DETAILS')
  const last = tags.getByRole('button', { name: 'TAG DETAILS 5078' })
  // Scrolling and checking are repeated together, so that a pass which finds a different last
  // article scrolls again. The short timeout keeps a failed pass from using up the time.
  await expect(async () => {
    await tags.locator('article').last().scrollIntoViewIfNeeded()
    await expect(last).toBeInViewport({ timeout: 100 })
  }).toPass()
  await last.click()

  const details = app.screen('annualAuditEditDetails')
  await details.getByRole('button', { name: /^UPC/ }).first().click()
  await expect(app.screen('items-in-xref')).toBeVisible()
  await app.pressBack()
  await expect(details).toContainText('Store Counted')
  await app.pressBack()
  // Tag 5078 is at the end of the list, so it is in view only if the scroll position survived both
  // steps back.
  await expect(last).toBeInViewport()
})

test('the head office sees the errors of each counter', async ({ app, simulator }) => {
  await simulator.store({ ...inventoryDay, user: { domain: 'HOMEOFFICE' } })
  await app.start()
  await app.choose('Annual Inventory')
  const menu = app.screen('startAnnualAudit')
  await expect(menu.getByRole('img', { name: 'Counting Errors' })).toBeVisible()
  await menu.getByRole('button', { name: 'Counter Summary' }).click()
  const counters = app.screen('annualAuditCounterSummary').locator('.list > button')
  await expect(counters).toHaveCount(4)
  await counters.first().click()
  const figures = app.screen('annualAuditInventoryCounterDetail')
  await expect(figures).toContainText('Counting Errors')
  await figures.getByRole('button', { name: 'Tags Counted' }).click()
  // The line must end in a number with two decimals, such as 12.50.
  await expect(app.screen('annualAuditTagsCounted').locator('.list > p').first()).toContainText(/\d+\.\d\d$/)
})

test('another app links to the service’s status, where a scanned precount label shows its counts', async ({
  app,
  simulator,
}) => {
  await simulator.store(inventoryDay)
  await app.start()
  const data = { parentAppName: 'Orders', parentAppData: { navToState: 'annualAuditServiceStatus' } }
  // The function runs in the browser and cannot see the variables of the test, so the link is
  // passed as an argument. The JSON is encoded because its quotes and braces would not survive in
  // a query.
  await app.page.evaluate(
    (link) => window.navigateToState!(link),
    `inventory://?dataFromParentApp=${encodeURIComponent(JSON.stringify(data))}`,
  )
  await expect(app.screen('annualAuditServiceStatus')).toContainText(
    /Scan Precount Label.*100%\s*Service Count/,
  )
  await simulator.forget()
  await app.scan('5072', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByText('Invalid Barcode')).toBeVisible()
  // The message is awaited first. Without that, the list could be empty merely because the app had
  // not handled the scan yet.
  expect((await simulator.requests()).filter(({ url }) => url.includes('/inventoryauditing/'))).toEqual([])
  await app.scan('IAF0001', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByRole('heading', { name: 'ID: IAF0001' })).toBeVisible()
})
