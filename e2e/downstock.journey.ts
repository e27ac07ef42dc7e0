/*
 * Follows the work of filling shelves from topstock: choose a section, collect items with the help
 * of numbered pictures, then report what didn't fit. The first journey goes through both parts
 * until the section leaves the list. The second shows that a personal device still gets its
 * pictures when the usual source doesn't answer.
 */
import { expect, test } from './journey'

test('missing items are pulled from topstock with the help of pictures, and a shelf capacity is corrected', async ({
  app,
  simulator,
}) => {
  await app.startSalesFloorTool()
  await app.page.getByText('Downstock').click()
  await app.screen('downstockMain').getByText('92 Dry Goods').click()
  await app.screen('downstockCategory').getByText('A92-1').click()
  const pull = app.screen('downstockPartOne')
  // Four numbers on three pictures: the items 2 and 3 share one.
  await expect(pull.locator('.picture b')).toHaveText(['1', '2, 3', '4'])
  await app.scan('012345678905')
  await app.scan('070920107893')
  await expect(pull.getByText('ITEM SCANNED')).toHaveCount(3)
  // The picture with the numbers stays visible while the list scrolls.
  await expect(pull.locator('.picture')).toBeInViewport({ ratio: 1 })
  await pull.getByRole('button', { name: 'ITEM MISSING' }).click()
  // One item is reported missing above, and the three that were scanned go on to the second part
  // as cards.
  await pull.getByRole('button', { name: 'ALL ON CART' }).click()

  const stock = app.screen('downstockPartTwo')
  const cards = stock.locator('.card', { hasText: 'NOT ALL FIT' })
  await expect(cards).toHaveCount(3)
  await cards.first().getByRole('button', { name: 'SHOW ME' }).click()
  const picture = (await app.page.locator('.gap-picture img').boundingBox())!
  const frame = (await app.page.locator('.gap').boundingBox())!
  const [answer] = await simulator.requests('92')
  const [{ finding }] = JSON.parse(answer!.answer!.body)[92].A92
  // The frame's offset is divided by the picture's size on the screen, so the check holds at any
  // zoom. Findings are measured on a picture of 1200 by 720: an x of 300 must put the frame's left
  // edge a quarter of the way across. The tolerance is 0.005.
  expect([(frame.x - picture.x) / picture.width, (frame.y - picture.y) / picture.height]).toEqual([
    expect.closeTo(finding.x / 1200, 2),
    expect.closeTo(finding.y / 720, 2),
  ])
  await app.page.getByRole('button', { name: 'Close' }).click()

  await cards.first().getByRole('button', { name: 'NOT ALL FIT' }).click()
  await expect(app.screen('edit-inventory')).toContainText('Rolled Oats')
  await app.pressBack()
  // The card is done once the capacity screen was opened, even though nothing was saved there.
  await expect(cards).toHaveCount(2)
  await stock.getByRole('button', { name: 'FINISHED' }).click()
  await expect(app.screen('downstockCategory')).toContainText('A92-2')
  await expect(app.screen('downstockCategory')).not.toContainText('A92-1')
})

test('a personal device gets its pictures from another server', async ({ app, simulator }) => {
  await simulator.store({ device: 'personal' })
  // A personal device can't reach the store's own server.
  await simulator.spoil({ operation: 'getSectionImage', drop: true })
  await app.start()
  await app.choose('Sales Floor Tool', 'Downstock')
  await app.screen('downstockMain').getByText('92 Dry Goods').click()
  await app.screen('downstockCategory').getByText('A92-1').click()
  // The numbers appear although getSectionImage was dropped above.
  await expect(app.screen('downstockPartOne').locator('.picture b')).toHaveCount(3)
  await expect(app.screen('downstockPartOne').getByRole('button', { name: 'SCAN' })).toBeVisible()
})
