import { expect, test } from './journey'

test('updates for the store of the last sign-in are announced, listed and applied by a restart', async ({
  app,
}) => {
  const { page } = app
  const heard: string[] = []
  page.on('console', (message) => heard.push(message.text()))
  await app.start({ standIn: 'native' })
  expect(heard).toContain('Updates are asked for STORE')

  await page.evaluate(() => sessionStorage.setItem('device update', 'waiting'))
  await page.reload()
  await expect(page.getByText('Updates are currently being installed')).toBeVisible()
  expect(heard).toContain('Updates are asked for US, 1234US, STORE')

  await app.choose('Settings')
  await page.getByText('About').click()
  await expect(page.getByText('Updates have been installed')).toBeVisible()
  const pending = page.locator('.card', { hasText: 'Pending Updates' })
  await expect(pending).toContainText('2.2.5')

  await pending.getByText('Restart App').click()
  await expect(app.screen('landingPage')).toBeVisible()
  await app.choose('Settings')
  await page.getByText('About').click()
  await expect(page.locator('.card', { hasText: 'Installed Updates' })).toContainText('2.2.5')
})
