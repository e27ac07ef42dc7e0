/*
 * Drives the annual inventory through its screens, from a stored audit to the settled differences,
 * and then reads the simulator's record of requests to see what was really sent. In each journey
 * the simulator gets its data before the app starts, and its record is cleared straight after the
 * start, so the later checks see the requests of the audit alone. The three journeys settle with
 * different choices: the audit's count, the precount, and a mix of the store's and the service's
 * counts. The screens show that a choice was accepted, while the request bodies show that the same
 * choice was submitted.
 */
import { expect, test } from './journey'

test('a precount is audited, and its differences are settled', async ({ app, simulator }) => {
  await simulator.store({
    audits: [{ id: 'A2', status: 'INITIAL' }],
    items: [{ upc: '01234567890', isInCrossReferenceChain: true }],
  })
  await app.start()
  // Requests of the start-up would otherwise be in the record, and the exact list of locks at the
  // end of this test has no place for them.
  await simulator.forget()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Precount Audit' }).click()
  await app.screen('annualAuditFixtures').getByRole('button', { name: 'Endcap' }).click()
  const locations = app.screen('annualAuditAisleLoc')
  await locations.getByRole('button', { name: 'A2-5' }).click()

  const count = app.screen('annualAuditScanItem')
  await expect(count).toContainText('Scan all items in this section')
  // The scanned code is the stored UPC 01234567890 with its check digit 5. Repeated scans add to
  // one count, so three scans give 3.
  for (let scans = 0; scans < 3; scans++) await app.scan('012345678905')
  await expect(count.getByRole('textbox')).toHaveValue('3')
  await count.getByRole('button', { name: 'Submit' }).click()
  const dialog = app.page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Submit' }).click()
  // The same dialog goes on to ask for a printer after its own Submit, so the locator made before
  // still fits.
  await expect(dialog).toContainText('Scan a printer to link it')
  await app.scan('AABBCC112233', 'LABEL-TYPE-CODE128')

  const review = app.screen('annualAuditReview')
  const submit = review.getByRole('button', { name: 'Submit' })
  await expect(review).toContainText('Rolled Oats')
  // Submit stays disabled as long as differences are undecided. The click further down therefore
  // also proves that the choices made in between were enough.
  await expect(submit).toBeDisabled()
  await review.getByRole('button', { name: 'EDIT DETAIL' }).click()
  const details = app.screen('annualAuditEditDetails')
  // The 7 replaces the scanned 3. It comes back twice below, in the name of the button and as the
  // submitted inventory count.
  await app.type(details.getByRole('textbox', { name: 'Rolled Oats' }), '7')
  await details.getByRole('button', { name: 'SAVE' }).click()
  const oats = review.locator('.counted', { hasText: 'Rolled Oats' })
  await oats.getByRole('button', { name: /^UPC/ }).click()
  await expect(app.screen('items-in-xref')).toContainText('Rolled Oats')
  // The visit to the cross-referenced items must leave the review as it was: the edited 7 has to
  // be there still after going back.
  await app.pressBack()
  await oats.getByRole('button', { name: 'Audit Counted 7' }).click()
  // The locators from all() go by position among the buttons with this name. The loop relies on a
  // chosen button keeping its name, or the positions would shift under it.
  for (const other of await review.getByRole('button', { name: 'Audit Counted 0' }).all()) await other.click()
  await submit.click()
  await expect(locations).toBeVisible()
  // A settled section leaves the list of locations. The list must be visible first, because a
  // missing list wouldn't do as proof.
  await expect(locations).not.toContainText('A2-5')

  const requests = await simulator.requests()
  const [released] = requests.filter(({ operation }) => operation === 'RELEASE')
  // Matching an array demands the same length and order, so exactly three entries were sent: the
  // edited item with 7 and two items left at 0. The item's code is a number here, so it has lost
  // its leading zero.
  expect(JSON.parse(released!.body).mismatchItemQtySubmision.entries).toMatchObject([
    { gtin: 12345678905, inventoryCount: 7 },
    { inventoryCount: 0 },
    { inventoryCount: 0 },
  ])
  const [label] = requests.filter(({ operation }) => operation === 'printrequests')
  expect(JSON.parse(label!.body).printRequest).toMatchObject({ printLabelType: 'AUDIT' })
  const locks = requests.filter(({ operation }) => operation === 'lock')
  // The capture takes the value out of the address. One lock was taken and then released, in this
  // order, and a second lock or a missing release would fail the comparison.
  expect(locks.map(({ url }) => /lockStatus=(\w+)/.exec(url)![1])).toEqual(['true', 'false'])
})

test('an audited bin that differs from its precount is settled', async ({ app, simulator }) => {
  await simulator.store({ audits: [{ id: 'A2', status: 'INITIAL' }] })
  await app.start()
  await simulator.forget()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Precount Audit' }).click()
  await app.screen('annualAuditFixtures').getByRole('button', { name: 'Backroom Bins' }).click()
  await expect(app.screen('annualAuditAisleLoc')).toContainText('001/001/001')
  // The bin's label holds the digits of the location that the list shows as 001/001/001.
  await app.scan('B001001001', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByRole('dialog')).toContainText('Scan a printer to link it')
  await app.scan('AABBCC112233', 'LABEL-TYPE-CODE128')
  const bin = app.screen('backroomToolMain')
  await expect(bin).toContainText('Begin Scanning Items')
  await app.scan('012345678905')
  await expect(bin).toContainText('Rolled Oats')
  await bin.getByRole('button', { name: 'Finalize Bin' }).click()

  const review = app.screen('annualAuditReview')
  await expect(review).toContainText('Basmati Rice')
  // Here the precount wins for the differing items, the opposite of the choice in the first
  // journey. Submit can be clicked once they are decided, as Playwright waits for a button to be
  // enabled.
  for (const count of await review.getByRole('button', { name: /^Precount Counted/ }).all())
    await count.click()
  await review.getByRole('button', { name: 'Submit' }).click()
  await expect(app.screen('annualAuditAisleLoc')).toContainText('There are')
  // The bin is counted on a screen of the Backroom Tool, so the mode in the request is what shows
  // that an audit was begun.
  const [begun] = await simulator.requests('beginAudit')
  expect(begun!.body).toContain('<ns:mode>AUDIT</ns:mode>')
})

test('the head office decides between the counts of the service and the store', async ({
  app,
  simulator,
}) => {
  await simulator.store({ audits: [{ id: 'A2', status: 'INPROGRESS' }], user: { userid: 'hoffice' } })
  await app.start()
  await simulator.forget()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Recount Discrepancies' }).click()
  await app.screen('annualAuditDepartment').getByRole('button', { name: '92 Dry Goods' }).click()
  await app.screen('annualAuditLocation').getByRole('button', { name: 'Tag' }).click()

  const evaluation = app.screen('annualAuditRecountEval')
  const dialog = app.page.getByRole('dialog')
  // The pattern is anchored because the count follows in the button's name. The locator is looked
  // up again at each use, so it also shows the state after the dialog.
  const store = evaluation.getByRole('button', { name: /^Store Counted/ })
  // The store's count needs a reason. Closing the dialog without one leaves the button unpressed,
  // and the second try, with a reason, presses it.
  await store.first().click()
  await dialog.getByRole('button', { name: 'Done' }).click()
  await expect(store.first()).toHaveAttribute('aria-pressed', 'false')
  await store.first().click()
  await dialog.getByText('Items Sold').click()
  await dialog.getByRole('button', { name: 'Done' }).click()
  await expect(store.first()).toHaveAttribute('aria-pressed', 'true')
  // The first item already has the store's count, so slice(1) leaves it out. Choosing the
  // service's count there would undo the choice.
  for (const other of (await evaluation.getByRole('button', { name: /^Service Counted/ }).all()).slice(1))
    await other.click()
  await evaluation.getByRole('button', { name: 'Submit' }).click()
  await expect(app.page.getByText('Corrected counts submitted successfully')).toBeVisible()
  const [settled] = (await simulator.requests()).filter(({ url }) => url.includes('/mismatch/submit/'))
  const entries = JSON.parse(settled!.body).mismatchItemQtySubmision.entries
  // The expected list takes its length from the entries themselves, so the number of differing
  // items doesn't matter. The first entry has to carry the code of the reason picked in the
  // dialog.
  expect(entries.map(({ reasonCode }: { reasonCode: string }) => reasonCode)).toEqual([
    'ITEM_SOLD',
    ...entries.slice(1).map(() => ''),
  ])
})
