/*
 * Goes two pages deep in the framed intranet, then checks that a single back press returns to a
 * newly built landing page.
 */
import { expect, test } from './journey'

test('the back key leaves the intranet at once, however many pages the associate has opened', async ({
  app,
}) => {
  const { page } = app
  await app.start({ standIn: 'host' })
  // The handle stays bound to this very element, so isConnected can later tell a rebuilt landing
  // page from one that was only hidden.
  const before = await app.screen('landingPage').elementHandle()
  await page.getByRole('button', { name: 'Visual Merchandising' }).click()
  const intranet = page.frameLocator('iframe')
  await intranet.getByText('End caps').click()
  await intranet.getByText('This season').click()
  await expect(intranet.getByRole('heading')).toHaveText('This season')

  await app.pressBack()
  await expect(app.screen('landingPage')).toBeVisible()
  expect(await before!.evaluate((element) => element.isConnected)).toBe(false)
})
