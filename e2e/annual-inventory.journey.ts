/*
 * A single journey through a day of annual inventory: a T-Tag is printed, a tag is opened by its
 * label, and its items and cross references are visited before returning to the start. The
 * requests are examined only at the end, where their order matters as well as their content.
 */
import { expect, test } from './journey'

test('on inventory day, a T-Tag is printed, and a tag’s counts, items and cross references are shown', async ({
  app,
  simulator,
}) => {
  // Of the two audits only A2 is in progress, and its id is expected in the header of the tag's
  // request below.
  const audits = [
    { id: 'A1', status: 'COMPLETED' },
    { id: 'A2', status: 'INPROGRESS' },
  ]
  await simulator.store({ audits })
  await app.start()
  await app.choose('Annual Inventory')
  await expect(app.screen('startAnnualAudit')).toContainText('Scan Precount Label or Service Tag')

  await app.page.getByRole('button', { name: 'More' }).click()
  await app.page.getByText('Print T-Tag').click()
  await expect(app.page.getByRole('dialog')).toContainText('Scan a printer to link it')
  await app.scan('AABBCC112233', 'LABEL-TYPE-CODE128')
  await expect(app.page.getByText('Label printed successfully')).toBeVisible()

  await app.scan('00512340078', 'LABEL-TYPE-CODE128')
  const details = app.screen('annualAuditEditDetails')
  await expect(details).toContainText(/Service Counted\s*Store Counted\s*Toilet Paper Mega Roll/)
  await expect(app.page.getByRole('heading', { name: 'Tag 5078 Detail' })).toBeVisible()
  await app.scan('070130109260')
  await app.page.getByRole('button', { name: 'Locate In List' }).click()
  // Being visible isn't enough here, since that also holds for a row scrolled out of sight. The
  // list must have moved to the item.
  await expect(details.getByText('Lunch Bags')).toBeInViewport()
  await details.getByRole('button', { name: /^UPC/ }).click()
  await expect(app.screen('items-in-xref')).toContainText('Toilet Paper')
  await app.pressBack()
  await expect(details).toContainText('Lunch Bags')
  await app.page.getByRole('banner').getByRole('button', { name: 'Close' }).click()
  await expect(app.screen('startAnnualAudit')).toBeVisible()

  const requests = (await simulator.requests()).filter(({ url }) => url.includes('/inventoryauditing/'))
  // Takes the print request and the one right after it, so no other inventory request may come
  // between them. Without a print request, findIndex gives -1, the slice keeps just the last
  // request, and scan is undefined.
  const [print, scan] = requests.slice(requests.findIndex(({ operation }) => operation === 'printrequests'))
  expect(JSON.parse(print!.body).printRequest).toMatchObject({ printerName: 'AABBCC112233' })
  expect(scan).toMatchObject({ operation: '5078', headers: { auditid: 'A2' } })
})
