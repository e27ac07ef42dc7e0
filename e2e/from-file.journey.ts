import { cpSync, readdirSync, renameSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, test } from './journey'

test('the package opens from a file, and a screen that could not be read is read again', async ({
  page,
}, test) => {
  const folder = test.outputPath('app')
  cpSync(process.env.BUILT!, folder, { recursive: true })
  const module = readdirSync(join(folder, 'assets')).find((file) => file.startsWith('settings.module'))!
  const path = join(folder, 'assets', module)
  const openSettings = async () => {
    await page.getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('navigation').getByText('Settings', { exact: true }).click()
  }

  await page.goto(`${pathToFileURL(folder)}/index.html`)
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page).toHaveURL(/#\/landingPage$/)

  renameSync(path, `${path}.away`)
  const failed = page.waitForEvent('requestfailed', (request) => request.url().endsWith(module))
  await openSettings()
  await failed
  await expect(page).toHaveURL(/#\/landingPage$/)

  renameSync(`${path}.away`, path)
  await openSettings()
  await expect(page).toHaveURL(/#\/settings$/)
})
