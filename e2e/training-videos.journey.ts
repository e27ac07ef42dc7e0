/*
 * Plays two training videos as an associate whose store is set to language 103, for which the app
 * shows French texts. The playlist leads to a video in an iframe, a button switches to another
 * one, and the usage records sent to the collector are compared before going back.
 */
import { expect, test } from './journey'

test('a French associate watches the French videos', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ language: '103' })
  await app.start()
  await app.choose('Vidéos de formation')
  const lists = app.screen('videos-playlist-selection').locator('.list > button')
  await expect(lists).toHaveCount(1)
  await expect(lists).toContainText('1/11/2019')
  await lists.click()

  await simulator.forget()
  await page.getByText('Configuration de l’imprimante').click()
  const frame = page.locator('iframe')
  await expect(frame).toHaveAttribute(
    'src',
    /\/6002647475067\/Y778gjP4th_default\/index.html\?videoId=5004235680698$/,
  )
  await page.getByRole('button', { name: 'Accéder aux changements de prix' }).click()
  await expect(frame).toHaveAttribute('src', /videoId=5000723074818$/)
  // The whole list is compared below, so a second Videos record, for instance one for the jump to
  // the price changes, would fail the test.
  const records = (await simulator.requests('collector')).map(({ body }) => JSON.parse(body).event)
  // The record of the start-up may arrive late, so only those of the videos are compared.
  expect(records.filter(({ appSection }) => appSection === 'Videos')).toEqual([
    expect.objectContaining({
      videoDescription: 'Configuration de l’imprimante et des étiquettes',
      site: '01234',
      site_type: 'KORVO',
    }),
  ])

  await app.pressBack()
  await expect(app.screen('videos-video-selection')).toBeVisible()
})
