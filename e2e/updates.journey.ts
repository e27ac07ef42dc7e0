import type { Page } from '@playwright/test'
import { expect, test } from './journey'

test('updates for the store of the last sign-in are announced, listed and applied by a restart', async ({
  app,
}) => {
  const { page } = app
  const heard: string[] = []
  // Listening starts before the app does, as earlier console messages are not replayed. The list
  // lives on across the reload and so holds the requests of both starts.
  page.on('console', (message) => heard.push(message.text()))
  await app.start({ standIn: 'native' })
  expect(heard).toContain('Updates are asked for STORE')

  // Session storage outlives a reload, so the value is still there when the app starts again.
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

test('the server is given another build while the app is in use: after a restart, everything opens', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.start()
  await app.choose('Auditing')
  await app.screen('auditingDepts').waitFor()
  await app.scan('B001001003', 'LABEL-TYPE-CODE128')
  const audit = app.screen('auditingMain')
  await expect(audit.getByRole('button', { name: 'Finalize' })).toBeEnabled()
  await app.scan('070920103785')
  await expect(audit.getByRole('textbox')).toHaveValue('24')
  await replaceBuild(page)

  // A toast that is fading out still has its button, and a click needs exactly one match.
  const restart = page.locator('.toast:not(.fading)').getByRole('button', { name: 'Restart App' })
  const question = page.getByText('have not been binned')
  await app.choose('Settings')
  await expect(page.getByText('The app has been updated.')).toBeVisible()
  await restart.click()
  await expect(question).toBeVisible()
  await app.pressBack()
  await expect(question).toBeHidden()
  await expect(audit.getByRole('textbox')).toHaveValue('24')

  await app.choose('Settings')
  await restart.waitFor()
  // The answer has status 200, as that of a Wi-Fi sign-in page may have, so success alone must not
  // be taken for the app being reachable.
  await page.route(isPage, (route) => route.fulfill({ body: '<title>Sign in to the Wi-Fi</title>' }))
  await restart.click()
  await expect(page.getByText('No connection')).toBeVisible()
  // Removes this answer alone, since replaceBuild registered its route with another function.
  await page.unroute(isPage)
  // The wait begins before the click, or a quick load could be missed.
  const restarted = page.waitForEvent('load')
  await page.getByRole('button', { name: 'No', exact: true }).click()
  await restarted
  await app.choose('Settings')
  await expect(app.screen('settings')).toBeVisible()
  const records = (await simulator.requests('collector')).map(({ body }) => JSON.parse(body).event)
  expect(records).toContainEqual(expect.objectContaining({ title: 'App updated while in use' }))
})

test('on a small phone, the text about a new build can be read beside a long button', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await page.setViewportSize({ width: 320, height: 568 })
  await simulator.store({ language: '103' })
  await app.start()
  await replaceBuild(page)
  await app.choose('Paramètres')
  const words = page.getByText('L’application a été mise à jour.')
  await expect(words).toBeInViewport({ ratio: 1 })
  // Being fully in view would not rule out a narrow column of broken words beside the button, so
  // the width is checked too.
  expect((await words.boundingBox())!.width).toBeGreaterThan(100)
  await expect(page.getByRole('button', { name: 'Redémarrer l’application' })).toBeInViewport({ ratio: 1 })
})

test('a web view that has kept the page of a former build starts the new one', async ({ app }) => {
  await replaceBuild(app.page)
  // The first request for the page gets the server's own answer, which names the former files, and
  // those are met with 404. The next request falls to the route of the new build.
  await app.page.route(isPage, (route) => route.continue(), { times: 1 })
  await app.start()
  await expect(app.screen('landingPage')).toContainText('Sales Floor Tool')
})

const isPage = ({ pathname }: URL) => pathname === '/'

/** Serves the same app with other file names, as a new build has them. The former files are gone. */
async function replaceBuild(page: Page) {
  const isOfApp = (url: URL) => isPage(url) || url.pathname.startsWith('/assets/')
  await page.route(isOfApp, async (route) => {
    const url = route.request().url()
    // Former names must fail before new ones are translated back. For example, x-newer-1.js is
    // fetched from the server as x-legacy-1.js, and the names within its text are changed too, so
    // that its imports lead to new files again.
    if (url.includes('-legacy-')) return route.fulfill({ status: 404 })
    const response = await route.fetch({ url: url.replace('-newer-', '-legacy-') })
    await route.fulfill({ response, body: (await response.text()).replace(/-legacy-/g, '-newer-') })
  })
}
