/*
 * Checks that a long list of items is loaded in parts: 20 at first, the remaining 10 once the last
 * one shown is scrolled into view.
 */
import { expect, test } from './journey'

test('items that the distribution centre can’t supply are loaded as the associate scrolls', async ({
  app,
  simulator,
}) => {
  // Padding gives the UPCs 11 digits, from 08800000001 to 08800000030. The last is in the second
  // part, so opening it proves that later rows work, too.
  const missing = Array.from({ length: 30 }, (_, i) => ({
    upc: String(8800000001 + i).padStart(11, '0'),
    description: `Herbal Tea No. ${i + 1}`,
    acctDeptNbr: '92',
    supplyOut: { reason: 'Poor harvest', until: '2027-02-03T00:00:00Z' },
  }))
  await simulator.store({ items: missing })
  await app.startSalesFloorTool()
  await app.page.getByRole('button', { name: 'More' }).click()
  await app.page.getByText('My Supply Outs').click()
  await app.screen('longTermOutsDepts').getByText('92 Dry Goods').click()

  const outs = app.screen('longTermOutsMain')
  const items = outs.getByRole('button', { name: 'Herbal Tea' })
  await expect(items).toHaveCount(20)
  await items.last().scrollIntoViewIfNeeded()
  await expect(items).toHaveCount(30)
  await outs.getByText('UPC 08800000030').click()
  await expect(app.screen('item-lookup')).toContainText('Herbal Tea No. 30')
})
