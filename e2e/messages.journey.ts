/*
 * Checks how the app behaves when something lies over its screens: a waiting state, a dialog or a
 * short message. One test delays an answer to keep the app busy, one reads the usage log, and one
 * compares the positions of elements at several screen heights. The sizes are set during the last
 * test because the room left decides whether a message covers anything.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from './journey'

const oats = '012345678905'
const oliveOil = '070920109268'

test('a scan while the app waits is refused with a beep, and after "Cancel" scans are accepted again', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool({ standIn: 'host' })
  const item = app.screen('item-lookup')
  // The delay keeps the app waiting long enough for the second scan and the tap on 'Cancel'.
  await simulator.spoil({ operation: 'getOruItemInfoForUpc', delay: 30_000 })
  await app.scan(oats)
  const cancel = page.getByRole('status').getByRole('button', { name: 'Cancel' })
  await expect(cancel).toBeVisible()

  // The wait begins before the scan and is awaited after it. If it began later, the beep could
  // already be over.
  const beep = page.waitForEvent('console', (message) => /hears "playSound".*beep_error/.test(message.text()))
  // The usual scan waits until the app is ready, so it would never meet the refusal.
  await app.scanAtOnce(oliveOil)
  await beep
  await cancel.click()
  await expect(cancel).toBeHidden()
  // A single dropped request shows two things: 'Cancel' ended the lookup, and the refused scan
  // sent none of its own.
  await expect
    .poll(async () => (await simulator.requests('getOruItemInfoForUpc')).map(({ dropped }) => dropped))
    .toEqual([true])
  await expect(page.locator('.toast, .dialog')).toHaveCount(0)
  await expect(item).not.toContainText('error')

  await app.scan(oliveOil)
  await expect(item).toContainText('Olive Oil')
})

test('the usage log records which button of a dialog was tapped', async ({ app, simulator }) => {
  await simulator.store({ clockStatus: 2 })
  // The dialog is answered here without waiting for the end of the start-up, which the method
  // start would do first.
  await app.open()
  const dialog = app.page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'OK' }).click()
  await expect(dialog).toBeHidden()
  const presses = async () =>
    (await simulator.requests('collector'))
      .map(({ body }) => JSON.parse(body).event)
      .filter(({ appSection }) => appSection === 'Widgets and Components')
      .map(({ buttonText }) => buttonText)
  // The log may arrive after the dialog has closed, so it is polled. The exact list also rules out
  // a second entry for the same tap.
  await expect.poll(presses).toEqual(['OK'])
})

test('a message covers neither the camera button nor the buttons of a dialog', async ({ app, simulator }) => {
  const { page } = app
  const expectAbove = async (message: string, button: Locator) => {
    const toast = page.locator('.toast', { hasText: message })
    await expect(toast).toBeVisible()
    const [above, below] = [(await toast.boundingBox())!, (await button.boundingBox())!]
    // The lower edge of the message has to lie above the upper edge of the button, as y grows
    // downwards.
    expect(above.y + above.height).toBeLessThan(below.y)
  }
  await simulator.store({ device: 'personal' })
  await app.startSalesFloorTool()
  await app.scan(oats)
  await page.getByRole('button', { name: 'SHELF CAP' }).click()
  // The soft keyboard leaves only this height.
  await page.setViewportSize({ width: 360, height: 380 })
  const form = page.getByRole('dialog')
  await form.getByRole('textbox').click()
  // The capacity is then no longer valid, so 'Save' brings up the message while the dialog stays
  // open beneath it.
  await page.keyboard.press('Backspace')
  await form.getByRole('button', { name: 'Save' }).click()
  await expectAbove('Enter a valid shelf capacity', form.getByRole('button', { name: 'Save' }))

  await form.getByRole('button', { name: 'Cancel' }).click()
  await page.setViewportSize({ width: 360, height: 640 })
  await app.choose('Counts')
  await page.getByText('13 Paper Goods').click()
  const scan = app.screen('activities').getByRole('button', { name: 'SCAN' })
  await expectAbove('These items need to be counted', scan)

  // The message must not cover the last row, even on a small screen.
  await page.setViewportSize({ width: 360, height: 480 })
  const list = app.screen('activities').locator('.scroll')
  // At the end of the list the last row can go no higher, so this is where a message could hide it
  // for good.
  await list.evaluate((element) => element.scrollTo(0, element.scrollHeight))
  const last = (await list.locator('.list > *').last().boundingBox())!
  const tip = (await page.locator('.toast', { hasText: 'These items' }).boundingBox())!
  expect(last.y + last.height).toBeLessThanOrEqual(tip.y)
})
