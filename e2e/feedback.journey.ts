/*
 * Checks the feedback form: when it may be sent, and what happens if nobody can tell whether it
 * arrived. The text must survive the unclear answer, and a repeat takes an explicit confirmation.
 */
import { expect, test } from './journey'

test('a dislike needs a reason, and can be sent again after an unclear answer', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.start()
  await app.choose('Feedback')
  const send = page.getByRole('button', { name: 'Send' })
  const thoughts = page.getByRole('textbox')
  await expect(thoughts).toBeDisabled()
  await page.getByRole('button', { name: 'I do not like it' }).click()
  // A space and a line break are not a reason, so Send stays disabled.
  await app.type(thoughts, ' \n')
  await expect(page.getByText('Required')).toBeVisible()
  await expect(send).toBeDisabled()

  // One Backspace for each of the two characters typed above.
  for (const _ of ' \n') await page.keyboard.press('Backspace')
  await app.type(thoughts, 'Too many taps & "beeps"')
  // The network answers with its own sign-in page.
  await simulator.spoil({ operation: '1234', body: '<html><body>Sign in</body></html>' })
  await send.click()
  await expect(page.getByText('Feedback: this may have been recorded')).toBeVisible()
  await expect(thoughts).toHaveValue('Too many taps & "beeps"')

  await send.click()
  await page.getByRole('button', { name: 'Record it again' }).click()
  await expect(page.getByText('Thanks for sending your feedback!')).toBeVisible()
  await expect(app.screen('landingPage')).toBeVisible()
  // Skips the first request, which got the sign-in page, and checks that the repeat still carries
  // the quotes and the ampersand unchanged.
  const [, sent] = await simulator.requests('1234')
  expect(JSON.parse(sent!.body)).toMatchObject({
    subject: 'Korvo ORU:User Disliked This App',
    body: 'Too many taps & "beeps"',
    like: false,
  })
})
