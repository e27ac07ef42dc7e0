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

test('an item of the department list is counted, and the list has its count', async ({ app, simulator }) => {
  const list = await openPaperGoods(app)
  await list.getByText('Facial Tissues').click()
  const item = app.screen('edit-inventory')
  await expect(item).toContainText('Count includes Sales Floor and Backroom')
  const update = item.getByRole('button', { name: 'Update' })
  await expect(update).toBeDisabled()

  // As many as the books say: the department waits for the count nevertheless.
  await item.getByRole('textbox').fill('25')
  await update.click()
  await expect(app.page.getByText('Count update sent for manager approval.')).toBeVisible()
  await expect(list).not.toContainText('Facial Tissues')
  await list.getByRole('tab', { name: 'Summary' }).click()
  await expect(list).toContainText(/Counted.*Facial Tissues.*SF: 25.*BR: 0/s)
  expect(await simulator.requests('workCountException')).toHaveLength(1)
})

test('a bin that is not capped keeps an item’s count back', async ({ app, simulator }) => {
  const list = await openPaperGoods(app)
  await list.getByText('Toilet Paper').click()
  const item = app.screen('edit-inventory')
  await expect(item).toContainText('All bins must be capped to submit count.')
  await expect(item).toContainText(/Uncapped Bins\s*001\/002\/004/)
  await item.getByRole('textbox').fill('12')
  await expect(item.getByRole('button', { name: 'Update' })).toBeDisabled()
  await app.pressBack()
  await expect(list).toContainText('Toilet Paper')
  expect(await simulator.requests('workCountException')).toEqual([])
})

test('a refused count is told and stays, to be sent again', async ({ app, simulator }) => {
  const { page } = app
  const list = await openPaperGoods(app)
  await list.getByText('Facial Tissues').click()
  const item = app.screen('edit-inventory')
  const update = item.getByRole('button', { name: 'Update' })
  await item.getByRole('textbox').fill('20')
  await simulator.spoil({ operation: 'workCountException', drop: true })
  await update.click()
  await expect(page.getByText('An error occurred while making the updates')).toBeVisible()
  await simulator.store({ completedCounts: ['13'] })
  await update.click()
  await expect(page.getByText('Dept 13 is already completed')).toBeVisible()
  await expect(item).toContainText('This count has not been confirmed')
  await expect(item.getByRole('textbox')).toHaveValue('20')
  await simulator.store({ completedCounts: [] })
  await update.click()
  await list.getByRole('tab', { name: 'Summary' }).click()
  await expect(list).toContainText(/Counted.*Facial Tissues.*SF: 20/s)
})

test('the item screen shows a count as waiting, or as taken', async ({ app, simulator }) => {
  const item = await openCola(app)
  const edit = app.screen('edit-inventory')
  const count = async (quantity: string) => {
    await item.getByRole('button', { name: 'Edit' }).click()
    await edit.getByRole('textbox').fill(quantity)
    await edit.getByRole('button', { name: 'Update' }).click()
  }
  await count('20')
  await expect(app.page.getByText('Count update sent for manager approval.')).toBeVisible()
  await expect(item).toContainText(/32\s*Bin\s*56\s*On Hand\s*24\s*Sales Floor/)
  const pending = item.getByRole('img', { name: 'Pending Sales Floor Count' })
  await expect(pending).toHaveAccessibleName('Pending Sales Floor Count (20)')

  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-COUNT-AT-ITEMLEVEL'] })
  await openCola(app)
  await item.getByRole('button', { name: 'Edit' }).click()
  await expect(edit.getByRole('textbox')).toHaveValue('20')
  await expect(edit.getByRole('button', { name: 'Save Counts' })).toBeVisible()
  await app.pressBack()
  await count('22')
  await expect(app.page.getByText('Count submitted and auto approved.')).toBeVisible()
  await expect(item).toContainText(/32\s*Bin\s*54\s*On Hand\s*22\s*Sales Floor/)
  await expect(pending).toHaveCount(0)
})

test('whoever leaves with a count is asked, and gets where they wanted', async ({ app, simulator }) => {
  const item = await openCola(app)
  const edit = app.screen('edit-inventory')
  const question = app.page.getByRole('dialog')
  const enter = async () => {
    await item.getByRole('button', { name: 'Edit' }).click()
    await edit.getByRole('textbox').fill('20')
  }
  await enter()
  await app.pressBack()
  await expect(question).toContainText('Your updates have not been saved')
  await question.getByRole('button', { name: 'No' }).click()
  await expect(item).toBeVisible()
  expect(await simulator.requests('workCountException')).toEqual([])

  await enter()
  await app.choose('Settings')
  await question.getByRole('button', { name: 'Yes' }).click()
  await expect(app.screen('settings')).toBeVisible()
  await expect(app.page.getByText('Count update sent for manager approval.')).toBeVisible()
  expect(await simulator.requests('workCountException')).toHaveLength(1)
})

test('the next item is scanned while one is typed: each has its own count', async ({ app, simulator }) => {
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS'] })
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('13 Paper Goods').click()
  const list = app.screen('multi-sku-counts')
  await list.getByText('Facial Tissues').click()
  const item = app.screen('edit-inventory')
  await item.getByRole('textbox').pressSequentially('12')
  await app.scan('070130107890')
  await expect(item).toContainText('Napkins')
  await expect(item.getByRole('textbox')).toHaveValue('')
  await app.scan('070130107890')
  await item.getByRole('button', { name: 'Update' }).click()
  await expect(list).toContainText(/Facial Tissues.*SF: 12.*Napkins.*SF: 2/s)
  expect(await simulator.requests('workCountException')).toHaveLength(2)
})
