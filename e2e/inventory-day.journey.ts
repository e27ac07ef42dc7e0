/*
 * Takes an annual inventory that is in progress through two journeys, a recount of one tag and a
 * late count of a single item. Both write the store record before the app starts and clear the
 * request log afterwards, so the requests read at the end stem from the journey and not from the
 * start-up. The screens depend on each other in order, and each test finishes by parsing the
 * submitted body, because a success message does not show what was sent.
 */
import { expect, test } from './journey'

const inventoryDay = { audits: [{ id: 'A2', status: 'INPROGRESS' }] }

test('a tag is recounted, and a missing item is added', async ({ app, simulator }) => {
  await simulator.store(inventoryDay)
  await app.start()
  await simulator.forget()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Recount', exact: true }).click()

  const departments = app.screen('annualAuditDepartment')
  await app.type(departments.getByLabel('Search Department'), '12')
  await departments.getByRole('button', { name: 'GO' }).click()
  const tags = app.screen('annualAuditLocation')
  // The patterns have to match in this order, though extra buttons would not fail the check. The
  // count of 2 after the submission is what shows that a tag has left the list.
  await expect(tags.locator('.list > button')).toContainText([
    /Tag\s+7\s*Zone Aisle 12/,
    /Tag\s+45\s*Zone Checkout 3/,
    /Tag\s+120\s*Zone Stationery Topstock/,
  ])
  // The label ends in 45 and the submitted location is '45', so the scan opens that tag without a
  // tap on it.
  await app.scan('00012340045', 'LABEL-TYPE-CODE128')

  const count = app.screen('annualAuditScanItem')
  const fields = count.getByRole('textbox')
  // This waits for both fields. The call to all() below does not wait and could return too few.
  await expect(fields).toHaveCount(2)
  for (const field of await fields.all()) {
    await expect(field).toHaveValue('')
    await app.type(field, '6')
  }
  await count.getByRole('button', { name: 'EDIT DETAIL' }).click()
  const details = app.screen('annualAuditEditDetails')
  await details.getByRole('button', { name: 'ADD MISSING ITEM' }).click()
  // The code is submitted as upc 1234567890, without its leading zero and its last digit, the
  // check digit.
  await app.scan('012345678905')
  const dialog = app.page.getByRole('dialog')
  await expect(dialog).toContainText('3.48/ea')
  await app.type(dialog.getByRole('textbox'), '3')
  await dialog.getByRole('button', { name: 'Add', exact: true }).click()
  const added = details.locator('.counted').first()
  await expect(added).toContainText(/Rolled Oats.*NOT SCANNED/s)
  await expect(added.getByRole('textbox')).toHaveValue('3')
  await details.getByRole('button', { name: 'SAVE' }).click()

  await count.getByRole('button', { name: 'Submit' }).click()
  await dialog.getByRole('button', { name: 'Submit' }).click()
  await expect(app.page.getByText('Recount Submitted Successfully')).toBeVisible()
  await expect(tags.locator('.list > button')).toHaveCount(2)

  const requests = await simulator.requests()
  const [submitted] = requests.filter(({ operation, method }) => operation === 'audits' && method === 'POST')
  const [recount] = JSON.parse(submitted!.body).auditTaskSubmission.deptLocation[0].locations
  // Other properties are ignored, but the array must hold exactly these three counts in this
  // order, with the item added by hand first.
  expect(recount).toMatchObject({
    taskType: 'RECOUNT',
    location: '45',
    itemCounts: [
      { upc: 1234567890, quantity: 3, autoAdded: 'N' },
      { quantity: 6, autoAdded: 'Y' },
      { quantity: 6, autoAdded: 'Y' },
    ],
  })
  expect(requests.filter(({ operation }) => operation === 'lock')).toHaveLength(1)
})

test('on a personal device, an item that was not counted gets its count and its tag', async ({
  app,
  simulator,
}) => {
  await simulator.store({ ...inventoryDay, device: 'personal' })
  await app.start()
  await simulator.forget()
  await app.choose('Annual Inventory')
  await app.screen('startAnnualAudit').getByRole('button', { name: 'Items Not Counted' }).click()
  await app.screen('annualAuditDepartment').getByRole('button', { name: '92 Dry Goods' }).click()
  const items = app.screen('annualAuditLocation')
  await items.getByRole('button', { name: 'Black Beans' }).click()

  const count = app.screen('annualAuditNotCounted')
  await expect(count).toContainText('1. Enter item quantity')
  await count.getByLabel('Total Count').pressSequentially('12')
  // The leading zeros are dropped on submission, so '0012' is sent as location '12'. The next
  // check makes sure that typing the tag leaves the count alone.
  await app.type(count.getByLabel('Tag Number'), '0012')
  await expect(count.getByLabel('Total Count')).toHaveValue('12')
  await expect(count).toContainText("3. Click 'SUBMIT'")
  await count.getByRole('button', { name: 'Submit' }).click()
  await expect(app.page.getByText('Corrected counts submitted successfully')).toBeVisible()
  await expect(count).toBeHidden()

  const requests = await simulator.requests()
  expect(requests.filter(({ url }) => url.includes(':60402/'))).toEqual([])
  const [submitted] = requests.filter(({ operation }) => operation === 'itemtask')
  // The outer array is compared exactly, so a second task would fail here.
  expect(JSON.parse(submitted!.body).itemTask).toEqual([
    expect.objectContaining({ auditId: 'A2', inventoryCount: 12, location: '12', status: 'COMPLETED' }),
  ])
})
