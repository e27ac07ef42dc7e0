import { expect, test } from './journey'

test('a button takes only a tap that began while it was enabled', async ({ app }) => {
  await app.start()
  // Leaving the field enables the button, as an entry that the field completes by itself would.
  await app.page.evaluate(() => {
    const form = document.querySelector('.screen')!.appendChild(document.createElement('form'))
    form.innerHTML = '<input aria-label="Entry"><button type="button" disabled>Send</button><b>0</b>'
    const [entry, send, sent] = form.children as unknown as [HTMLInputElement, HTMLButtonElement, HTMLElement]
    entry.onblur = () => (send.disabled = false)
    send.onclick = () => (sent.textContent = String(Number(sent.textContent) + 1))
    entry.focus()
  })
  const form = app.page.locator('form')
  await form.getByText('Send').click({ force: true })
  await expect(form.getByText('Send')).toBeEnabled()
  await expect(form.locator('b')).toHaveText('0')
  await form.getByText('Send').click()
  await expect(form.locator('b')).toHaveText('1')
})

test('a dialog takes no tap that was under way before it could be read', async ({ app, simulator }) => {
  const { page } = app
  await app.startSalesFloorTool()
  await app.scan('012345678905')
  await page.addStyleTag({ content: '.dialog { animation-play-state: paused !important }' })
  await page.getByRole('button', { name: '001/001/001' }).click()
  const pick = page.getByRole('button', { name: 'PICK' })
  await pick.click({ force: true })
  await expect(pick).toBeVisible()
  await page.addStyleTag({ content: '.dialog { animation-play-state: running !important }' })
  await pick.click()
  await expect(page.getByText('Pick Successful')).toBeVisible()
  expect(await simulator.requests('workUserPick')).toHaveLength(1)
})

test('a screen takes no second tap on the button that led there, or closed what lay over it', async ({
  app,
}) => {
  const { page } = app
  const hold = (state: string) =>
    page.addStyleTag({
      content: `:not([data-state='landingPage']).screen { animation-play-state: ${state} !important }`,
    })
  await app.start()
  await hold('paused')
  await app.screen('landingPage').getByText('Sales Floor Tool').click()
  const menu = app.screen('main-sales-floor-tool')
  await menu.getByText('Section Work').click({ force: true })
  await expect(menu).toBeVisible()
  await hold('running')

  await app.scan('012345678905')
  const item = app.screen('item-lookup')
  const bin = item.getByRole('button', { name: '001/001/001' })
  await bin.click()
  await hold('paused')
  await page.getByRole('button', { name: 'CANCEL' }).click()
  await item.getByRole('button', { name: 'A92-1' }).first().click({ force: true })
  await expect(item).toBeVisible()
  await hold('running')
  await bin.click()
  await expect(page.getByRole('button', { name: 'PICK' })).toBeVisible()
})
