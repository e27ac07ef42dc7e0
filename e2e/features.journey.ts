/*
 * Follows one feature from the list of those ready to set to its confirmation, where the items on
 * it are scanned. On the way, the store refuses a request once, and a hasty double tap tries to
 * skip a page.
 */
import { expect, test } from './journey'

test('an associate finds a feature that is ready to set, looks at it and confirms that it is set', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.start()
  await app.choose('Sales Floor Tool', 'Features')
  await app.screen('featureSpaceSales').getByText('View ready to set').click()
  const list = app.screen('fss-readytoset')
  await app.type(list.getByPlaceholder('Type a department'), '7')
  await list.getByRole('button', { name: '7 TOYS' }).click()
  await list.getByRole('button', { name: 'Apply' }).click()
  await list.getByRole('button', { name: 'Holiday Toys' }).click()
  await expect(app.screen('fss-feature-plan-details')).toContainText(/On Hand\s*\d/)

  await app.pressBack()
  await list.getByRole('button', { name: 'More' }).first().click()
  await list.getByRole('button', { name: 'Confirm Set' }).first().click()
  const confirmation = app.screen('fss-feature-confirmation')
  // The next such request is refused with 403. The scan must be added all the same, and the second
  // authorize request at the end shows that the app obtained access again.
  await simulator.spoil({ operation: 'v2', status: 403 })
  await app.scan('012345678905')
  await expect(confirmation).toContainText(/1\s*added/)
  // The second tap must not hit the button that finishes on the next page.
  await confirmation.getByRole('button', { name: 'Finished Scanning' }).dblclick()
  await expect(confirmation).toContainText(/1 new\s*0 continued/)
  await confirmation.getByRole('button', { name: 'finish' }).click()
  await expect(page.getByText('Complete')).toBeVisible()
  await expect(list).toBeVisible()
  // The list is back before all items have been sent, so the number is polled until it reaches 13.
  await expect.poll(async () => (await simulator.requests('addItemToFeature')).length).toBe(13)
  expect(await simulator.requests('authorize')).toHaveLength(2)
})
