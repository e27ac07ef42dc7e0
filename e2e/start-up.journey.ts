/*
 * Checks how the app gets from an address to its landing page, and what happens when something on
 * the way fails: a lost or damaged file, a missing browser function, a late host signal. Routes
 * and init scripts create these failures in the browser before the app is opened or reloaded,
 * because they affect only what is loaded afterwards. The other journeys look at going back, the
 * language and the size of the title. Where a failure can be overcome, the test also makes sure
 * that it really occurred.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Route } from '@playwright/test'
import { expect, test } from './journey'

test('a plain browser shows "Loading", then the landing page, whatever the address says', async ({ app }) => {
  for (const at of ['', '#/nope']) {
    await app.open({ at })
    // Seeing this text first proves that the page has something to show before the app's own code
    // is ready.
    await expect(app.page.getByText('Loading')).toBeVisible()
    await expect(app.page).toHaveURL(/#\/landingPage$/)
  }
})

test('the settings are loaded once, the back key works, and another language can be chosen', async ({
  app,
}) => {
  await app.start()
  // The list begins after the start, so it holds just what the visits to the screens fetch.
  const fetched: string[] = []
  app.page.on('request', (request) => fetched.push(request.url()))
  await app.choose('Settings')
  await app.page.getByText('Languages').click()
  await expect(app.page).toHaveURL(/#\/languages$/)
  await app.pressBack()
  await expect(app.page).toHaveURL(/#\/settings$/)
  await app.choose('Settings')
  // Settings was chosen twice, but its code was fetched at the first visit only.
  expect(fetched.filter((url) => /settings\.states.*\.js/.test(url))).toHaveLength(1)

  await app.page.getByText('Languages').click()
  await app.page.getByLabel('Languages').selectOption('Français - CA')
  await app.page.getByText('Save').click()
  await expect(app.page.getByRole('heading', { name: 'Inventaire du magasin' })).toBeVisible()
  await app.choose()
  await expect(app.page.getByRole('navigation').getByText('Paramètres')).toBeVisible()
})

test('a title that doesn’t fit gets smaller, then takes a second line', async ({ app }) => {
  await app.start()
  const header = app.page.getByRole('banner')
  const title = header.locator('h1 > span')
  // This is the title's width at the initial window size. The window sizes below are derived from
  // it, so they hold for other fonts, too.
  const { width } = (await title.boundingBox())!
  // The buttons, and the gaps between them, the title and the edge.
  const beside = 16 + 48 * (await header.getByRole('button').count())
  // An inline element has one rectangle per line, so the number of rectangles is the number of
  // lines.
  const look = () =>
    title.evaluate((words) => [getComputedStyle(words).fontSize, words.getClientRects().length])
  // The room is a share of the measured width. With a title of 200 pixels and two buttons, 0.93
  // gives a window of 16 + 96 + 186 = 298 pixels. The smaller font is enough there, 0.7 needs a
  // second line as well, and 1.5 brings back the full size.
  for (const [room, ...looks] of [
    [0.93, '16px', 1],
    [0.7, '15px', 2],
    [1.5, '18px', 1],
  ] as const) {
    await app.page.setViewportSize({ width: Math.round(beside + width * room), height: 640 })
    await expect.poll(look).toEqual(looks)
    // Start again at this size, because the title arrives after the header, with the first screen.
    await app.start()
    await expect.poll(look).toEqual(looks)
  }
})

test('the page shows why the app can’t be loaded', async ({ app }) => {
  const assets = join(process.env.BUILT!, 'assets')
  // The file's name is looked up in the build, because the part after the prefix can differ from
  // build to build.
  const startFile = readdirSync(assets).find((file) => file.startsWith('index-'))!
  const whole = readFileSync(join(assets, startFile), 'utf8')
  // Only the first answer fails as a request. The others arrive with status 200, so the page has
  // to notice for itself that the script is empty, cut off or no script at all.
  for (const [answer, reason] of [
    [{ status: 404 }, 'could not be loaded'],
    [{ body: '' }, 'is damaged'],
    [{ body: whole.slice(0, 90_000) }, 'is damaged'],
    [{ body: '<!doctype html><title>Sign in to the Wi-Fi</title>' }, 'is damaged'],
  ] as const) {
    // The routes of earlier rounds stay in place, but Playwright asks the latest one first, so the
    // present answer is used.
    await app.page.route(`**/${startFile}`, (route) =>
      route.fulfill({ contentType: 'text/javascript', ...answer }),
    )
    await app.open()
    await expect(app.page.getByText(`${startFile} ${reason}`)).toBeVisible()
  }
})

test('an old web view starts once it has all files, and a tap loads a lost one again', async ({ app }) => {
  // Init scripts run before the page's own, so the app finds a browser without this function and
  // needs the polyfills.
  await app.page.addInitScript(() => Reflect.deleteProperty(Promise, 'allSettled'))
  // The route works once. The request after the tap on "Try Again" gets through.
  await app.page.route(/polyfills/, (route) => route.abort(), { times: 1 })
  await app.open()
  await expect(app.page.getByText(/polyfills.* could not be loaded/)).toBeVisible()
  await app.page.getByRole('button', { name: 'Try Again' }).click()
  await expect(app.screen('landingPage').getByText('Sales Floor Tool')).toBeVisible()
})

test('the app starts in English if the device’s language can’t be loaded', async ({ app }) => {
  // The own property hides the one that the browser's navigator inherits, so the app reads French
  // as the device's language.
  await app.page.addInitScript(() => Object.defineProperty(navigator, 'language', { value: 'fr-CA' }))
  const failed = app.page.waitForEvent('requestfailed')
  await app.page.route(/locale-fr/, (route) => route.abort())
  await app.start()
  // Without this wait, the test would also pass if the French texts had never been asked for.
  await failed
  await expect(app.screen('landingPage').getByText('Sales Floor Tool')).toBeVisible()
})

test('the app starts when the host container signals, or goes back if the signal takes too long', async ({
  app,
}) => {
  const { page } = app
  // The installed clock lets the test run through the seconds without really waiting for them.
  await page.clock.install()
  // The clock runs for 5.6 seconds. A signal after 5.2 seconds is still in time, while one due
  // after 60 hasn't come by then, and the app has gone back to the page before it.
  for (const [ready, leadsTo] of [
    [5200, /#\/landingPage$/],
    [60000, 'about:blank'],
  ] as const) {
    await app.open({ standIn: `host&ready=${ready}` })
    await page.waitForLoadState()
    await page.clock.runFor(5600)
    await expect(page).toHaveURL(leadsTo)
  }
})

test('the app starts again after a reload, though the host container has signalled only once', async ({
  app,
}) => {
  await app.start({ standIn: 'host' })
  // The reloaded page gets the real script of the host, with the call that signals taken out. The
  // app has to know by other means that the host is ready.
  await app.page.route('**/stand-ins/host.js', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('window.halyard_ready()', '') })
  })
  await app.page.reload()
  await expect(app.screen('landingPage').getByText('Sales Floor Tool')).toBeVisible()
})

test('if a screen can’t be loaded, the associate stays on the present one, and the next tap tries again', async ({
  app,
}) => {
  await app.start()
  // The answers are a broken connection, an empty script and a page in place of a script.
  const wrongAnswers: ((route: Route) => Promise<void>)[] = [
    (route) => route.abort(),
    (route) => route.fulfill({ contentType: 'text/javascript', body: '' }),
    (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html><title>Wi-Fi</title>' }),
  ]
  const asked = new Set<string>()
  // The pattern ends in a star so that addresses with a query match as well. The path alone is
  // remembered, so a second try counts as the same file even with another query.
  await app.page.route('**/assets/*.js*', (route) => {
    const { pathname } = new URL(route.request().url())
    if (asked.has(pathname)) return route.continue()
    asked.add(pathname)
    // The set has already grown, so the first file gets number 1, the empty script, the second
    // gets the page, and the third, with 3 % 3 = 0, the broken connection.
    return wrongAnswers[asked.size % wrongAnswers.length]!(route)
  })
  await app.choose('Settings')
  await expect(app.page.getByText('Failed to load. Please try again.')).toBeVisible()
  await expect(app.screen('landingPage')).toBeVisible()
  // Several files may be needed, and each fails at its first request, so one more tap may not be
  // enough. The short timeout leads quickly to the next try.
  await expect(async () => {
    await app.choose('Settings')
    await expect(app.screen('settings')).toBeVisible({ timeout: 1000 })
  }).toPass()
})

test('the platform’s back button goes one screen back, also after a reload and a typed address', async ({
  app,
}) => {
  // The browser's own history stands for the platform's button here, not the app's handling of its
  // back key.
  const back = () => app.page.evaluate(() => history.back())
  await app.start()
  await app.choose('Settings')
  await expect(app.screen('settings')).toBeVisible()
  await back()
  await expect(app.screen('landingPage')).toBeVisible()
  await app.choose('Settings')
  // A reload on the settings leads to the landing page. The steps after it check that the history
  // still fits the screens.
  await app.page.reload()
  await expect(app.screen('landingPage')).toBeVisible()
  await app.choose('Settings')
  await expect(app.screen('settings')).toBeVisible()
  // A new hash adds an entry to the history without loading the page again, like an address typed
  // by hand. Going back twice then has to pass the settings before the landing page.
  await app.page.evaluate(() => (location.hash = '#/languages'))
  await expect(app.screen('languages')).toBeVisible()
  await back()
  await expect(app.screen('settings')).toBeVisible()
  await back()
  await expect(app.screen('landingPage')).toBeVisible()
})
