/*
 * Records items that are missing on the shelf and prints a report of them, once for a store device
 * and once for a personal one. What the scans show on the screen is compared with the requests
 * they cause, and the report's choices are checked both in the printed request and after leaving
 * and reopening the report.
 */
import { expect, test } from './journey'

const OATS = '012345678905'

for (const device of ['store', 'personal']) {
  test(`on a ${device} device, items missing on the shelf are recorded, and a report is printed`, async ({
    app,
    simulator,
  }) => {
    await simulator.store({ device, departments: [{ number: '42', description: 'Toys' }] })
    await app.start()
    await app.choose('Sales Floor Tool', 'Shelf Availability')
    const scans = app.screen('outScannerMain')
    await expect(scans).toContainText('Scan Items')
    // A personal device offers a button for scanning, a store device has none. The exact name is
    // needed because a plain name also matches parts of longer names.
    await expect(scans.getByRole('button', { name: 'SCAN', exact: true })).toHaveCount(
      device === 'personal' ? 1 : 0,
    )
    // The second scan of the same item sends another record, but the figure stays at 1.
    for (const _ of ['first', 'again']) {
      await app.scan(OATS)
      await expect(scans.locator('.figure')).toHaveText('1')
    }
    await app.scan('099999999990')
    await expect(scans).toContainText('Item not found')
    await expect(scans.locator('.figure')).toHaveText('1')
    expect(await simulator.requests('createItemNOSRecord')).toHaveLength(2)
    // The unknown item adds an event but no record: three scans, two records, three events. The
    // events are polled, as they may arrive after the screen has changed.
    await expect.poll(() => simulator.requests('kv.oru.item.events')).toHaveLength(3)

    await scans.getByRole('button', { name: 'Print Report' }).click()
    const report = app.screen('outScannerReport')
    await report.getByRole('combobox').selectOption({ index: 1 })
    // The pairs are [0, 4] and [1, 2], so the first wheel gets 4 and the second 2. A digit is 36
    // pixels high: 4 * 36 + 10 = 154 stops 10 pixels past the digit, and the wheel has to settle
    // on it.
    for (const [place, digit] of [4, 2].entries())
      await report
        .locator('.wheel')
        .nth(place)
        .evaluate((wheel, top) => (wheel.scrollTop = top), digit * 36 + 10)
    await report.getByRole('button', { name: 'Print' }).click()
    await expect(app.page.getByText('Report printed successfully')).toBeVisible()
    const [printed] = await simulator.requests('PrintItemNotOnShelfReport')
    const yesterday = new Date(Date.now() - 86_400_000)
    const date = yesterday.toLocaleDateString('en-US', { year: 'numeric', month: '2-digit', day: '2-digit' })
    // The \W+ skips whatever markup stands between a name and its value.
    for (const sent of [/deptNbr\W+42\b/, /allDepts\W+FALSE\b/, date]) expect(printed!.body).toMatch(sent)

    await app.pressBack()
    await expect(scans).toContainText('Scan Items')
    await scans.getByRole('button', { name: 'Print Report' }).click()
    await expect(report).toContainText('42 Toys')
    await expect(report.locator('.chosen')).toHaveText(['4', '2'])
    // This is 4 * 36, the exact place of the digit 4 without the extra 10 pixels.
    await expect(report.locator('.wheel').first()).toHaveJSProperty('scrollTop', 144)
  })
}
