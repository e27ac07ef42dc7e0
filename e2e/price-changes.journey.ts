/*
 * Follows price changes from the count they require to their activation. The first test works
 * through an aisle's pending changes: count, link a printer, select all, activate. The second
 * starts from an item instead, puts it on clearance and then ends the clearance. In both, a count
 * that is demanded stands between the change and its activation, and the number of activation
 * requests is checked last.
 */
import { expect, test } from './journey'

test('an aisle is counted, activated and labelled', async ({ app, simulator }) => {
  // Builds a pending change in one of two kinds: PICNT has to be counted first and carries a
  // reason for it, while PRT can be printed at once and has none.
  const pendingPriceChange = (id: string, upc: string, screenActionCode: string) => ({
    id,
    upc,
    screenActionCode,
    exception: 'PRICE_CHANGE',
    workType: 'PC',
    countReason: screenActionCode === 'PRT' ? undefined : 'PRICE_CHANGE_PICOUNT_RULE6',
    retailGroup: '1',
    newRetail: 5,
  })
  // One change waits for a count and two are ready to print, so the aisle has work on both tabs.
  await simulator.store({
    pendingPriceChanges: [
      pendingPriceChange('1', '07092010652', 'PICNT'),
      pendingPriceChange('2', '07092010789', 'PRT'),
      pendingPriceChange('3', '07005010241', 'PRT'),
    ],
  })
  await app.start()
  await app.choose('Sales Floor Tool', 'Price Changes')
  await app.screen('price-changes-departments').getByText('92 Dry Goods').click()
  await app.screen('price-changes-aisles').getByText('A-92').click()

  await app.screen('price-changes-pre-work-tab').getByText('Spaghetti').click()
  const count = app.screen('edit-inventory')
  // The reason given above ends in RULE6, and the screen speaks of a high price. The clearance
  // test below gives RULEA11 and gets another text.
  await expect(count).toContainText('This item has a high price')
  await app.type(count.getByRole('textbox').first(), '5')
  await count.getByRole('button', { name: 'Update' }).click()
  const print = app.screen('price-changes-print-tab')
  // Updating the count moves on to the print tab without a further step.
  await print.getByText('Regular Retail').click()
  const [counted] = await simulator.requests('workCountException')
  expect(counted!.body).toContain('PRICE_CHANGE')

  const setup = app.screen('price-changes-printer-setup')
  // Both the label type and the printer are set here before Next goes back to the print tab.
  await setup.getByText('SHELF LABEL', { exact: true }).click()
  await app.scan('00A0F8123456', 'LABEL-TYPE-CODE128')
  await setup.getByRole('button', { name: 'Next' }).click()
  await print.getByRole('button', { name: 'SELECT ALL' }).click()
  await print.getByRole('button', { name: 'ACTIVATE SELECTED' }).click()
  // With its changes activated, the department has nothing left to do and leaves the list. Waiting
  // for that also makes sure that the requests were sent before they are counted.
  await expect(app.screen('price-changes-departments')).not.toContainText('92 Dry Goods')
  // Three changes were pending but two requests are expected, so the number of requests is not the
  // number of changes.
  expect(await simulator.requests('activatePriceChange')).toHaveLength(2)
})

test('an item is put on clearance once it is counted, and goes back to its base price', async ({
  app,
  simulator,
}) => {
  // Makes the item demand a count before its new price can be activated.
  const countFirst = { screenActionCode: 'PICNT', countReason: 'PRICE_CHANGE_PICOUNT_RULEA11' }
  await simulator.store({ items: [{ upc: '07066010515', priceChange: { countFirst } }] })
  await app.startSalesFloorTool()
  await app.scan('070660105155')
  const item = app.screen('item-lookup')
  // Used twice from the item screen. It waits for the item first, since the second call comes just
  // after another screen has closed.
  const changePrice = async () => {
    await item.getByText('Teddy Bear').waitFor()
    await app.page.getByRole('button', { name: 'More' }).click()
    await app.page.getByText('Create Price Change').click()
  }
  await changePrice()
  await app.screen('price-changes-store-initiated-landing').getByText('To Put on Clearance').click()
  const setup = app.screen('price-changes-printer-setup')
  await setup.getByText('SHELF LABEL', { exact: true }).click()
  await app.scan('00A0F8123456', 'LABEL-TYPE-CODE128')
  await setup.getByRole('button', { name: 'Next' }).click()

  const creation = app.screen('price-changes-store-initiated-creation')
  // Typed as 4.5, the price is later shown as $ 4.50.
  await app.type(creation.getByRole('textbox'), '4.5')
  await creation.getByRole('button', { name: 'Create Price Change' }).click()
  const count = app.screen('edit-inventory')
  // Creating the change does not activate it yet: the count comes in between, and its update sets
  // off the activation.
  await expect(count).toContainText('This item is going for clearance')
  await app.type(count.getByRole('textbox').first(), '7')
  await count.getByRole('button', { name: 'Update' }).click()
  await expect(app.page.getByText('Price Change activated')).toBeVisible()
  await expect(item).toContainText('$ 4.50')

  await changePrice()
  // The same menu entry now opens the review of the running clearance instead of the choice of a
  // new change.
  const review = app.screen('price-changes-store-initiated-review')
  await review.getByRole('radio', { name: 'RETURN' }).click()
  await review.getByRole('button', { name: 'END CLEARANCE' }).click()
  await expect(item).toContainText('$ 9.97')
  // One activation for the clearance and one for its end, which brings back the base price of
  // 9.97.
  expect(await simulator.requests('activatePriceChange')).toHaveLength(2)
})
