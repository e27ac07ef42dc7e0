/*
 * Opens the finished build straight from a folder, without a server, and checks what is special
 * about that: screens that fail to load, files replaced under an open app, requests to another
 * origin, and the limits on scripts. Journeys that change files work on a copy, since the folder
 * in BUILT is shared with the others.
 */
import { cpSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Page } from '@playwright/test'
import { expect, test } from './journey'

async function openSettings(page: Page) {
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('navigation').getByText('Settings', { exact: true }).click()
}

test('the app opens from a file, and a screen that failed to load is loaded at the next tap', async ({
  page,
}, test) => {
  const folder = test.outputPath('app')
  cpSync(process.env.BUILT!, folder, { recursive: true })
  // The rest of the file's name is made up by the build, so it is found by its beginning.
  const module = readdirSync(join(folder, 'assets')).find((file) => file.startsWith('settings.states'))!
  const path = join(folder, 'assets', module)

  await page.goto(`${pathToFileURL(folder)}/index.html`)
  await expect(page.getByText('It lacks window.nativeContainer.')).toBeVisible()
  await expect(page).toHaveURL(/#\/landingPage$/)

  renameSync(path, `${path}.away`)
  // The wait begins before the tap, or a quick failure could be missed.
  const failed = page.waitForEvent('requestfailed', (request) => request.url().endsWith(module))
  await openSettings(page)
  await failed
  // Checked after the failure, because before it the address would be unchanged in any case.
  await expect(page).toHaveURL(/#\/landingPage$/)

  renameSync(`${path}.away`, path)
  // The failed attempt must not be remembered: the same tap loads the screen now that its file is
  // back.
  await openSettings(page)
  await expect(page).toHaveURL(/#\/settings$/)
})

test('if the files of the open app are replaced, a restart opens the new ones', async ({ page }, test) => {
  const folder = test.outputPath('app')
  cpSync(process.env.BUILT!, folder, { recursive: true })
  await page.goto(`${pathToFileURL(folder)}/index.html`)
  await expect(page.getByText('It lacks window.nativeContainer.')).toBeVisible()

  const assets = readdirSync(join(folder, 'assets')).map((file) => join('assets', file))
  for (const file of ['index.html', ...assets]) {
    const content = readFileSync(join(folder, file), 'utf8')
    rmSync(join(folder, file))
    // Renames the files and the references inside them alike, so the new set fits together. The
    // open page still asks for the old names, which no longer exist.
    writeFileSync(join(folder, file.replace('-legacy-', '-newer-')), content.replace(/-legacy-/g, '-newer-'))
  }
  await openSettings(page)
  await page.getByRole('button', { name: 'Restart App' }).click()
  await expect(page.getByText('The app has been updated.')).toBeHidden()
  // The restarted page knows the new names, so the screen that couldn't be loaded before opens.
  await openSettings(page)
  await expect(page).toHaveURL(/#\/settings$/)
})

test('opened from files, the app calls the back end directly', async ({ page, address, simulator }) => {
  // Stands in for the container and runs before the app's own scripts, so the app finds it at its
  // start.
  await page.addInitScript(() => {
    const signedIn = {
      USER_ID: 'mlopez7',
      USER_PASSWORD: 'password of mlopez7',
      authParam_SiteId: '1234',
      authParam_Country: 'US',
      authParam_Format: 'store',
      authParam_Language: 'en-US',
    }
    // Answers after the call has returned, through the callback on window.
    const answer = (_: string, event: string) =>
      event === 'getUserInfo' && setTimeout(() => window.setUserDetails!(signedIn))
    Object.assign(window, { sendHALYARDevent: answer })
  })
  // The test passes these requests on to the simulated store.
  await page.route(/^https:/, async (route) => {
    const response = await route.fetch({ url: `${address}relay/${route.request().url()}` })
    // A page from a file has another origin than the back end, so the browser would withhold the
    // answer without this header.
    await route.fulfill({ response, headers: { 'access-control-allow-origin': '*' } })
  })

  await page.goto(`${pathToFileURL(process.env.BUILT!)}/index.html`)
  await expect(page.getByRole('main').getByText('Sales Floor Tool')).toBeVisible()
  expect(await simulator.requests('AppConfigService')).toHaveLength(1)
})

test('only the app’s own scripts run, but a container may listen through frames of its own', async ({
  page,
  address,
}) => {
  for (const opened of [address, `${pathToFileURL(process.env.BUILT!)}/index.html`]) {
    await page.goto(opened)
    // The frame is added before the script. If the frame were refused too, its address would be
    // reported first and the check below would fail.
    const refused = page.evaluate(() => {
      const frame = Object.assign(document.createElement('iframe'), { src: 'container://getUserInfo' })
      const script = Object.assign(document.createElement('script'), { src: 'https://elsewhere.test/a.js' })
      document.body.append(frame, script)
      return new Promise(
        (resolve) => (document.onsecuritypolicyviolation = (event) => resolve(event.blockedURI)),
      )
    })
    expect(await refused).toBe('https://elsewhere.test/a.js')
    // The banner and the dialog may both be there, and first() keeps the check from failing on two
    // matches.
    await expect(page.getByRole('banner').or(page.getByRole('dialog')).first()).toBeVisible()
  }
})
