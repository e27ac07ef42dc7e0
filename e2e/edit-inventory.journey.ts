/*
 * Checks the screen on which an item's quantity is entered, and what the screens behind it show
 * afterwards. It is reached in three ways: from a department's list, from the item's own screen,
 * and by a scan. The journeys follow a count from the field to the store and back into the list or
 * the item screen, with slow answers and with scans that interrupt the typing.
 */
import { expect, test, type App } from './journey'

const cola = '070160103781'

async function openPaperGoods(app: App) {
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('13 Paper Goods').click()
  return app.screen('activities')
}

async function openCola(app: App) {
  await app.startSalesFloorTool()
  await app.scan(cola)
  return app.screen('item-lookup')
}

test('an item is counted from the department’s list, and the list shows the count', async ({
  app,
  simulator,
}) => {
  const list = await openPaperGoods(app)
  await list.getByText('Facial Tissues').click()
  const item = app.screen('edit-inventory')
  await expect(item).toContainText('Count includes Sales Floor and Backroom')
  const update = item.getByRole('button', { name: 'Update' })
  await expect(update).toBeDisabled()

  // The count equals the on-hand quantity. It is sent all the same, because the department waits for it.
  await app.type(item.getByRole('textbox'), '25')
  await update.click()
  await expect(app.page.getByText('Count update sent for manager approval.')).toBeVisible()
  await expect(list).not.toContainText('Facial Tissues')
  await list.getByRole('tab', { name: 'Summary' }).click()
  await expect(list).toContainText(/Counted.*Facial Tissues.*SF: 25.*BR: 0/s)
  expect(await simulator.requests('workCountException')).toHaveLength(1)
})

test('the item screen shows whether a count waits for approval or was accepted', async ({
  app,
  simulator,
}) => {
  const item = await openCola(app)
  const edit = app.screen('edit-inventory')
  // Starts from the item screen and relies on the update leading back there, so it can be called
  // again.
  const count = async (quantity: string) => {
    await item.getByRole('button', { name: 'Edit' }).first().click()
    await app.type(edit.getByRole('textbox'), quantity)
    await edit.getByRole('button', { name: 'Update' }).click()
  }
  await count('20')
  await expect(app.page.getByText('Count update sent for manager approval.')).toBeVisible()
  // The count is waiting for approval, so the quantities stay as they were: 32 in the bin and 24
  // on the sales floor make 56. The 20 appears just in the name of the icon.
  await expect(item).toContainText(/32\s*Bin\s*56\s*On Hand\s*24\s*Sales Floor/)
  const pending = item.getByRole('img', { name: 'Pending Sales Floor Count' })
  await expect(pending).toHaveAccessibleName('Pending Sales Floor Count (20)')

  // The store's features changed, so the app is started again to pick them up. The pending count
  // survives in the store.
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-COUNT-AT-ITEMLEVEL'] })
  await openCola(app)
  await item.getByRole('button', { name: 'Edit' }).first().click()
  await expect(edit.getByRole('textbox')).toHaveValue('20')
  await expect(edit.getByRole('button', { name: 'Save Counts' })).toBeVisible()
  await app.pressBack()
  await count('22')
  await expect(app.page.getByText('Count submitted and auto approved.')).toBeVisible()
  // This count was accepted at once: 32 + 22 = 54, and the pending icon is gone.
  await expect(item).toContainText(/32\s*Bin\s*54\s*On Hand\s*22\s*Sales Floor/)
  await expect(pending).toHaveCount(0)
})

test('every scan counts, even if the next item follows before the store has answered', async ({
  app,
  simulator,
}) => {
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS'] })
  // The answers are held back so that the next scans arrive before them.
  await simulator.spoil({ operation: 'GetProductOffering', delay: 300, times: 3 })
  await simulator.spoil({ operation: 'workCountException', delay: 300 })
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('13 Paper Goods').click()
  const list = app.screen('multi-sku-counts')
  await expect(list).toContainText('Napkins')
  const item = app.screen('edit-inventory')
  await app.scan('070130105159')
  await item.waitFor()
  // The scan that opened the item counts as 1, and these three make it 4.
  for (let more = 0; more < 3; more++) await app.scanAtOnce('070130105159')
  await expect(item.getByRole('textbox')).toHaveValue('4')
  for (let all = 0; all < 4; all++) await app.scanAtOnce('070130107890')
  // The name has to be checked before the quantity. The field showed 4 for the tissues as well, so
  // the value alone could belong to the previous item.
  await expect(item).toContainText('Napkins')
  await expect(item.getByRole('textbox')).toHaveValue('4')
  await item.getByRole('button', { name: 'Update' }).click()
  // The tissues were saved without a tap on Update: the scan of the napkins did it.
  await expect(list).toContainText(/Facial Tissues.*SF: 4.*Napkins.*SF: 4/s)
})

test('a scan of the next item saves the count that is being typed, and each item gets its own', async ({
  app,
  simulator,
}) => {
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS'] })
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('13 Paper Goods').click()
  const list = app.screen('multi-sku-counts')
  await list.getByText('Facial Tissues').click()
  const item = app.screen('edit-inventory')
  // Types key by key and then leaves the field alone, so the scan meets a count that is still
  // being entered.
  await item.getByRole('textbox').pressSequentially('12')
  await app.scan('070130107890')
  await expect(item).toContainText('Napkins')
  // The 12 must not carry over to the next item. The field stays empty after the first scan, yet
  // that scan counts: the second one makes 2.
  await expect(item.getByRole('textbox')).toHaveValue('')
  await app.scan('070130107890')
  await item.getByRole('button', { name: 'Update' }).click()
  await expect(list).toContainText(/Facial Tissues.*SF: 12.*Napkins.*SF: 2/s)
  // One request for each item, so the interrupted count was neither lost nor sent twice.
  expect(await simulator.requests('workCountException')).toHaveLength(2)
})
