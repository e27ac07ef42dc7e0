/*
 * Counts two places before inventory day on both kinds of device: one from the list, then one
 * added by scanning a location. The first submission stops to link a printer, the second does not.
 * At the end the recorded requests are checked for both counts, for the lock on a place, and, on a
 * personal device, for the absence of port 60402.
 */
import { expect, test } from './journey'

for (const device of ['store', 'personal'])
  test(`before inventory day, a place is counted and gets its label, on a ${device} device`, async ({
    app,
    simulator,
  }) => {
    await simulator.store({ device, audits: [{ id: 'A2', status: 'INITIAL' }] })
    await app.start()
    await simulator.forget()
    await app.choose('Annual Inventory')
    // The number is required by the pattern, which also keeps it from matching a button such as
    // Assign Precount.
    await app
      .screen('startAnnualAudit')
      .getByRole('button', { name: /^Precount \d+$/ })
      .click()
    await app.screen('annualAuditFixtures').getByRole('button', { name: 'Endcap' }).click()
    const locations = app.screen('annualAuditAisleLoc')
    await locations.getByRole('button', { name: 'A12-1' }).click()

    const count = app.screen('annualAuditScanItem')
    await expect(count).toContainText('Start Scanning Items to begin Precounting')
    // One item scanned three times must stay one row, whose quantity grows by one per scan. With a
    // second row, the check for a single textbox would fail.
    for (let scans = 0; scans < 3; scans++) await app.scan('012345678905')
    await expect(count.getByRole('textbox')).toHaveValue('3')
    await count.getByRole('button', { name: 'Submit' }).click()
    // The screen and the dialog both have a Submit button, so the second click is limited to the
    // dialog.
    await app.page.getByRole('dialog').getByRole('button', { name: 'Submit' }).click()
    await expect(app.page.getByRole('dialog')).toContainText('Scan a printer to link it')
    await app.scan('AABBCC112233', 'LABEL-TYPE-CODE128')
    await expect(locations).toBeVisible()
    // A counted place leaves the list.
    await expect(locations).not.toContainText('A12-1')

    await locations.getByRole('button', { name: 'Add New Precount' }).click()
    await expect(app.screen('annualPrecountScanAisle')).toContainText('Scan Nearest Aisle Location')
    // The scanned label 40001 belongs to A92-1, which becomes the new place.
    await app.scan('40001', 'LABEL-TYPE-CODE128')
    await expect(count).toContainText('A92-1')
    await app.scan('012345678905')
    // Submitting waits until the item's department is shown, because the submission is made for a
    // department.
    await expect(count).toContainText('92 Dry Goods')
    await count.getByRole('button', { name: 'Submit' }).click()
    // The printer is still linked from the first count, so the list follows at once.
    await app.page.getByRole('dialog').getByRole('button', { name: 'Submit' }).click()
    await expect(locations).toBeVisible()

    const requests = await simulator.requests()
    const counts = requests
      .filter(({ operation, method }) => operation === 'audits' && method === 'POST')
      .map(({ body }) => JSON.parse(body).auditTaskSubmission.deptLocation[0])
    // In the order of submission: three scans at A12-1, then one at the added A92-1.
    expect(counts).toMatchObject([
      { deptNumber: 92, locations: [{ taskStatus: 'COMPLETED', itemCounts: [{ quantity: 3 }] }] },
      { deptNumber: 92, locations: [{ locationName: 'A92-1', itemCounts: [{ quantity: 1 }] }] },
    ])
    const locks = requests.filter(({ operation }) => operation === 'lock')
    // One lock and one release in all, although two places were counted. The order shows that the
    // lock is taken before it is given up.
    expect(locks.map(({ url }) => /lockStatus=(\w+)/.exec(url)![1])).toEqual(['true', 'false'])
    if (device === 'personal') expect(requests.filter(({ url }) => url.includes(':60402/'))).toEqual([])
  })
