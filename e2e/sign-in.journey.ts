import { expect, test } from './journey'

test('an associate who isn’t clocked in is told so, and leaves the app', async ({ app, simulator }) => {
  await simulator.store({ clockStatus: 2 })
  await app.open({ standIn: 'host' })
  await expect(app.page.getByText('Clock in to continue')).toBeVisible()
  // The wait for the message begins before the tap, otherwise the message could come and go
  // unheard.
  const heard = app.page.waitForEvent('console', (message) => message.text().includes('"exit"'))
  await app.page.getByText('OK', { exact: true }).click()
  await heard
})

test('a link from another app opens its screen after the start-up, and the menu leads back to that app', async ({
  app,
  simulator,
}) => {
  // The link carries JSON in its query, which is why the text is encoded as a whole. The scheme
  // can be replaced to see how the way back depends on it.
  const link = (navToState: string, scheme = 'parentapp') => {
    const parentAppData = { navToState, itemNbr: '01234567890', parentAppCustomUrlScheme: scheme }
    const data = JSON.stringify({ siteId: '1234', parentAppName: 'Orders', parentAppData })
    return `inventory://?dataFromParentApp=${encodeURIComponent(data)}`
  }
  const follow = async (url: string) => {
    // The handler exists only after the app's code has run, and a call before that would throw.
    await app.page.waitForFunction(() => 'handleOpenURL' in window)
    await app.page.evaluate(
      (url) => (window as unknown as { handleOpenURL(url: string): void }).handleOpenURL(url),
      url,
    )
  }
  // The delay of 1.5 seconds keeps the start-up going while the link comes in, so the link has to
  // be kept until the app is ready.
  await simulator.spoil({ operation: 'AppConfigService', delay: 1500 })
  await app.open({ standIn: 'native' })
  await follow(link('item-lookup'))
  await expect(app.screen('item-lookup')).toContainText('Rolled Oats Wholegrain')
  // The lookup of the item cancels other requests. If it had begun during the start-up, the app would have tried the
  // gateway next.
  expect(await simulator.requests('appConfigService')).toHaveLength(0)
  await app.choose()
  await expect(app.page.getByRole('navigation').getByText('Back to Orders')).toBeVisible()

  await app.start({ standIn: 'native' })
  // The first link's data decodes to a lone opening brace, which can't be parsed. The second one
  // is well formed but names a screen that doesn't exist. Both must leave the landing page in
  // place.
  for (const bad of ['inventory://?dataFromParentApp=%7B', link('noSuchScreen')]) {
    // A new wait is set up for each link, before it is followed, so the message of the first can't
    // count for the second.
    const dropped = app.page.waitForEvent('console', (message) => message.text().includes('was dropped'))
    await follow(bad)
    await dropped
  }
  await expect(app.screen('landingPage')).toBeVisible()

  // With this scheme the link still opens its screen, but the menu offers no way back.
  await follow(link('settings', 'javascript'))
  await expect(app.screen('settings')).toBeVisible()
  await app.choose()
  // The menu must be seen open first. In a closed menu the entry for the way back would be hidden
  // in any case.
  await expect(app.page.getByRole('navigation').getByText('Settings')).toBeVisible()
  await expect(app.page.getByRole('navigation').getByText('Back to Orders')).toBeHidden()
})

test('after a pause, an associate of another store finds nothing of the former one', async ({
  app,
  simulator,
}) => {
  await app.start({ standIn: 'native' })
  await app.choose('Settings')
  // This entry marks the cache as the former store's. It has to be gone after the change of store.
  await app.page.evaluate(() => window.appCache!().add('GLN', 'of the former store'))
  await simulator.store({
    site: '6321',
    division: '18',
    features: ['@UA-VIS-MER'],
    user: { userid: 'rpatel3', domain: 'club', site: '6321' },
  })
  // Cordova fires this event when the app returns from the background, and the app then finds out
  // that somebody else is signed in.
  await app.page.evaluate(() => document.dispatchEvent(new Event('resume')))
  await expect(app.screen('landingPage').getByRole('button')).toHaveText(['Visual Merchandising'])
  await app.choose()
  await expect(app.page.getByRole('navigation')).toContainText('rpatel3')
  await expect(app.page.getByRole('navigation')).toContainText('Club 6321 | US')
  expect(await app.page.evaluate(() => window.appCache!().has('GLN'))).toBe(false)
})

test('each associate gets a token of their own, even if the server’s replies may be cached', async ({
  app,
  simulator,
}) => {
  // Both rounds run in the same browser page, so a cached reply from the first could reach the
  // second. The list below would then hold the first token twice.
  for (const user of [
    { userid: 'mlopez7', token: 'of-mlopez7' },
    { userid: 'rpatel3', token: 'of-rpatel3' },
  ]) {
    await simulator.store({ user })
    await app.start({ standIn: 'host' })
    await app.choose('Feedback')
    await app.page.getByRole('button', { name: 'I like it' }).click()
    await app.page.getByRole('button', { name: 'Send' }).click()
    await expect(app.page.getByText('Thanks for sending your feedback!')).toBeVisible()
  }
  const sent = await simulator.requests('1234')
  expect(sent.map(({ headers }) => headers['kvt-svc-usertoken'])).toEqual(['of-mlopez7', 'of-rpatel3'])
})
