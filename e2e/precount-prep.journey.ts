/*
 * Prepares an annual inventory on both kinds of device: a precount is assigned for two items at an
 * endcap, then the prep status is edited and inventory day is started. The submission is checked
 * in the request's body, the start by the menu, where Recount takes the place of Precount. The
 * assignment has to come first, since starting the inventory removes the precount from the menu.
 */
import { expect, test } from './journey'

// The device is part of the title because Playwright demands unique titles within a file.
for (const device of ['store', 'personal'])
  test(`a manager assigns a precount, and the head office starts inventory day, on a ${device} device`, async ({
    app,
    simulator,
  }) => {
    await simulator.store({ device, audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } })
    await app.start()
    await app.choose('Annual Inventory')
    await simulator.forget()
    const menu = app.screen('startAnnualAudit')
    await menu.getByRole('button', { name: 'Assign Precount' }).click()
    const fixtures = app.screen('annualSelectPrecount')
    await fixtures.getByRole('button', { name: 'Endcap' }).click()
    await expect(app.screen('annualPrecountScanAisle')).toContainText('Scan Nearest Aisle Location')
    await app.scan('40001', 'LABEL-TYPE-CODE128')
    // The locator is resolved at each use, so the same constant later finds the dialog that starts
    // the inventory.
    const dialog = app.page.getByRole('dialog')
    await dialog.getByLabel('Individual Items').check()
    await app.type(dialog.getByRole('textbox'), 'The hooks, too')
    await dialog.getByRole('button', { name: 'OK' }).click()

    const items = app.screen('annualPrecountScanItem')
    await expect(items).toContainText('Start Scanning')
    await app.scan('012345678905')
    await expect(items).toContainText('Rolled Oats')
    await app.scan('070130102413')
    await expect(items).toContainText('Toilet Paper')
    await items.getByRole('button', { name: 'Submit' }).click()
    await expect(fixtures).toBeVisible()
    await expect(app.page.getByText('Precount Assigned')).toBeVisible()
    // Filtered by method because the operation's name alone doesn't tell a submission from other
    // calls to audits.
    const [{ body }] = (await simulator.requests('audits')).filter(({ method }) => method === 'POST')
    const [{ locations }] = JSON.parse(body).auditTaskSubmission.deptLocation
    // The item scanned last comes first. UPCs are sent as numbers without the leading zero and the
    // check digit: 070130102413 becomes 7013010241. The quantities are 0 because the precount is
    // assigned here, not yet counted.
    const counts = [
      { upc: 7013010241, quantity: 0 },
      { upc: 1234567890, quantity: 0 },
    ]
    // toMatchObject ignores additional properties, but arrays must agree in length and order, so a
    // third item would fail.
    expect(locations).toMatchObject([{ itemIndicator: 'Y', notes: 'The hooks, too', itemCounts: counts }])
    if (device === 'personal') {
      const sent = await simulator.requests()
      expect(sent.filter(({ url }) => url.includes(':60402/'))).toEqual([])
    }

    await app.pressBack()
    await menu.getByRole('button', { name: 'Inventory Prep Status' }).click()
    const prep = app.screen('annualAuditInventoryPrep')
    // The screen refuses scans until it shows this text.
    await expect(prep).toContainText('Completion Status')
    await app.scan('IAF0001', 'LABEL-TYPE-CODE128')
    const precount = app.screen('annualAuditPrepStatus')
    await app.type(precount.getByRole('textbox').first(), '7')
    await precount.getByRole('button', { name: 'SAVE EDITS' }).click()
    await prep.getByRole('button', { name: 'PRECOUNT RELEASE' }).click()
    await dialog.getByRole('button', { name: 'START INVENTORY' }).click()
    // Recount is awaited first, so that the menu has changed before Precount is looked for. The
    // anchored pattern covers Precount with or without a number, but not Assign Precount.
    await expect(menu.getByRole('button', { name: 'Recount', exact: true })).toBeVisible()
    await expect(menu.getByRole('button', { name: /^Precount( \d+)?$/ })).toBeHidden()
  })
