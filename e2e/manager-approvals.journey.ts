/*
 * Follows one corrected count from its entry to its approval. The quantity is checked before and
 * after the manager finalizes it, since an app that applied the count at once would otherwise pass
 * as well.
 */
import { expect, test } from './journey'

test('a pending count changes the on-hand quantity once a manager approves it', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await simulator.store({ items: [{ upc: '07013010515', onHandQty: 24 }] })
  await app.startSalesFloorTool()
  const item = app.screen('item-lookup')
  await app.scan('070130105159')
  await item.getByRole('button', { name: 'Edit' }).first().click()
  const count = app.screen('edit-inventory')
  await app.type(count.getByRole('textbox'), '20')
  await count.getByRole('button', { name: 'Update' }).click()
  await expect(page.getByText('Count update sent for manager approval.')).toBeVisible()
  await expect(item).toContainText(/24\s*On Hand/)

  await app.choose('Manager Approvals')
  const departments = app.screen('managerApprovalsDepts')
  await departments.getByText('13 PAPER GOODS').click()
  const review = app.screen('managerApprovalsMain')
  // The adjustment is the new quantity minus the old one, 20 - 24 = -4.
  await expect(review).toContainText(/Facial Tissues\s*OH\s*24\s*NEW OH\s*20\s*QTY ADJ\s*-4/)
  await review.getByRole('button', { name: 'FINALIZE' }).click()
  await expect(page.getByText('Successfully finalized the items')).toBeVisible()
  // Waiting for another department first proves that the list is loaded, so the absence checked
  // next means something.
  await expect(departments).toContainText('92 DRY GOODS')
  await expect(departments).not.toContainText('13 PAPER GOODS')

  await app.pressBack()
  await expect(item).toContainText(/20\s*On Hand/)
})
