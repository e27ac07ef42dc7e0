/*
 * Follows a club's pallets through editing, an abandoned combination, and creation. The first test
 * edits a pallet and leaves it twice with unsaved changes; the prompt saves them and then opens
 * the screen that was asked for, and the operations sent show what was saved. The second creates
 * one pallet before a printer is linked and one after, and expects a label request for both.
 */
import { expect, test } from './journey'

const oats = '012345678905'
const honey = '070920120220'
const label = 'LABEL-TYPE-CODE128'
const printer = '00A0F8123456'

test('a pallet’s changes are saved before the associate opens another screen', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18', device: 'personal', user: { domain: 'club' } })
  await app.start()
  await app.choose('Manage Pallet')
  await expect(app.screen('managePalletSearch')).toBeVisible()
  await simulator.forget()
  // The label pads the pallet's number with zeros: 00880001 is scanned, and 880001 is shown.
  await app.scan('00880001', label)
  const pallet = app.screen('managePallet')
  // A locator is looked up anew at each use, so row also serves to show that a removed item is
  // gone.
  const row = (name: string) => pallet.locator('.swipe-row', { hasText: name })
  await expect(pallet).toContainText(/Pallet ID\s*Items\s*880001\s*4/)
  await row('Rolled Oats').locator('.quantity button').last().click()
  await app.scan(oats)
  await expect(row('Rolled Oats').getByRole('textbox')).toHaveValue('50')
  // Brings the whole row before it into view.
  await row('Basmati Rice').scrollIntoViewIfNeeded()
  await row('Mac & Cheese').locator('.handle').click()
  // By default a sliver in the viewport is enough; a ratio of 1 demands the whole element, so the
  // opened row has to move completely into view.
  await expect(row('Mac & Cheese').getByRole('button', { name: 'View Details' })).toBeInViewport({ ratio: 1 })
  await expect(row('Mac & Cheese').getByText('Mac & Cheese')).toBeInViewport({ ratio: 1 })
  await row('Mac & Cheese').getByRole('button', { name: 'Remove from Pallet' }).click()
  await expect(row('Mac & Cheese')).toHaveCount(0)
  await pallet.locator('.exp-date input').click()
  // February 29 exists in leap years only, 2028 being one, so this date also exercises the
  // calendar's edge case.
  await app.type(page.getByRole('textbox', { name: 'Expiration Date Required' }), '02/29/28')
  await page.getByRole('button', { name: 'Done' }).click()

  await page.getByRole('button', { name: 'More' }).first().click()
  await page.getByText('Combine Pallets').click()
  // The changed quantity, the removed item and the date are all still unsaved here. Yes saves them
  // and goes on to Combine Pallets without a second choice from the menu.
  await expect(page.getByText('Unsaved Changes')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByText('Expiration Date updated')).toBeVisible()
  await expect(app.screen('combinePallet')).toBeVisible()
  await app.scan('880002', label)
  await expect(app.screen('combinePallet')).toContainText(/Items\s*7\s*Total\s*2/)
  // Cancelling gives up the combination but not the save before it, so the pallet comes back with
  // its new date.
  await page.getByRole('button', { name: 'CANCEL' }).click()
  await expect(pallet.locator('.exp-date input')).toHaveValue('02/29/28')

  // One scan adds one to the saved 50. This makes the pallet unsaved again, for the second way
  // out: the main menu.
  await app.scan(oats)
  await expect(row('Rolled Oats').getByRole('textbox')).toHaveValue('51')
  await app.choose('Aisle Location')
  await expect(page.getByText('Unsaved Changes')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(app.screen('aisleLocZone')).toBeVisible()
  // The message counts changed items, not units. With exact, a longer message that merely contains
  // these words doesn't pass.
  await expect(page.getByText('Quantity of 1 item updated in the pallet', { exact: true })).toBeVisible()
  const requests = await simulator.requests()
  // Combine is in the pattern although none is expected: a combination sent in spite of CANCEL
  // would lengthen the list and fail the test.
  const changes = requests.filter(({ operation }) => /^AL(Assign|Remove|Update|Combine)/.test(operation))
  // The removal and the first update come from the first save, the last update from the second.
  expect(changes.map(({ operation }) => operation)).toEqual([
    'ALRemoveUPCsFromPallet',
    'ALUpdatePalletUPCQuantities',
    'ALUpdatePalletUPCQuantities',
  ])
  expect(requests.filter(({ url }) => url.includes(':60402'))).toEqual([])
})

test('a new pallet gets its label once a printer is linked', async ({ app, simulator }) => {
  const { page } = app
  await simulator.store({ division: '18', user: { domain: 'club' } })
  await app.start()
  // Ends on the search screen, which shows that the pallet was created whether or not its label
  // could be printed.
  const create = async () => {
    await app.choose('Manage Pallet')
    await app.screen('managePalletSearch').getByText('Create Pallet').click()
    const pallet = app.screen('createPallet')
    await app.scan(oats)
    await expect(pallet).toContainText('Rolled Oats')
    await app.scan(honey)
    await expect(pallet).toContainText('Honey')
    await pallet.getByRole('button', { name: 'Create' }).click()
    await expect(app.screen('managePalletSearch')).toBeVisible()
  }
  // No printer is linked yet, so the pallet gets its number, 880004, but no label. Confirming the
  // message leads straight to the printer setup.
  await create()
  await expect(page.getByText(/Pallet ID 880004 could not be printed/)).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).click()
  const setup = app.screen('printer-setup')
  await expect(setup).toBeVisible()
  await app.scan(printer, label)
  await setup.getByRole('button', { name: 'Print' }).click()
  await expect(page.getByText('Label(s) sent to printer')).toBeVisible()
  await create()
  // Nothing on the screen tells when the second label was requested, so the record is polled until
  // it holds two requests.
  await expect.poll(async () => (await simulator.requests('printLabelsForPallet')).length).toBe(2)
  const [first, second] = await simulator.requests('printLabelsForPallet')
  // The first request is the label that was made up for after linking, the second that of the new
  // pallet. The attempt without a printer sent none.
  expect([first!.body, second!.body]).toEqual([
    expect.stringContaining('880004'),
    expect.stringContaining('880005'),
  ])
})
