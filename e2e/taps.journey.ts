/*
 * Checks which taps count when the screen changes under the finger. A second tap at the same place
 * must not hit what has just appeared there, while a deliberate tap must not get lost. Taps go to
 * coordinates where Playwright's own waiting would hide the effect, and `hold` stops a shield's
 * animation until `letGo` removes the added style, so that the result doesn't depend on speed.
 * `tapTwice` combines these steps, and the tests then look for the screen that should be there or
 * for requests that mustn't have been sent.
 */
import type { Locator } from '@playwright/test'
import { expect, test, type App, type Simulator } from './journey'

// Without touch support in the browser context, Playwright refuses its touch taps.
test.use({ hasTouch: true })

test('a button ignores a tap that began while it was disabled', async ({ app }) => {
  await app.start()
  // In this form, the button is enabled when the field loses the keyboard focus. Fields that complete their entry by
  // themselves have the same effect.
  await app.page.evaluate(() => {
    // The form is added to a screen of the running app, so whatever the app does with taps applies
    // to it as well.
    const form = document.querySelector('.screen')!.appendChild(document.createElement('form'))
    form.innerHTML = '<input aria-label="Entry"><button type="button" disabled>Send</button><b>0</b>'
    const [entry, send, sent] = form.children as unknown as [HTMLInputElement, HTMLButtonElement, HTMLElement]
    // Pressing on the button takes the focus from the field, so the button is already enabled when
    // the same tap ends.
    entry.onblur = () => (send.disabled = false)
    send.onclick = () => (sent.textContent = String(Number(sent.textContent) + 1))
    entry.focus()
  })
  const form = app.page.locator('form')
  // Forcing the click skips the wait for an enabled button, which would never end here, as the
  // click itself enables it.
  await form.getByText('Send').click({ force: true })
  await expect(form.getByText('Send')).toBeEnabled()
  await expect(form.locator('b')).toHaveText('0')
  // A tap that begins on the enabled button counts, so the earlier one was ignored without
  // blocking the button for good.
  await form.getByText('Send').click()
  await expect(form.locator('b')).toHaveText('1')
})

test('a dialog that a tap has opened takes the next tap at once, one that opens later does not', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool()
  // The cover is stopped before any dialog opens. A dialog that has it stays covered until letGo.
  await hold(app, '.unasked::after')
  await app.scan('012345678905')
  await app.screen('item-lookup').getByText('On Hand').first().waitFor()
  await page.locator('header').getByRole('button', { name: 'More' }).click()
  await page.getByText('Create Pick', { exact: true }).click()
  const form = page.getByRole('dialog')
  // This dialog was opened by the tap on its menu entry, so its button works although the cover's
  // time stands still.
  await form.getByRole('button', { name: 'CANCEL' }).click()
  await expect(form).toBeHidden()

  await page.getByRole('button', { name: '001/001/001' }).click()
  const pick = page.getByRole('button', { name: 'PICK' })
  // The forced click goes ahead without checking that the button would receive it. The dialog
  // staying open shows that the cover took the tap.
  await pick.click({ force: true })
  await expect(pick).toBeVisible()
  await letGo(app)
  await pick.click()
  await expect(page.getByText('Pick Successful')).toBeVisible()
  // Exactly one pick was sent, by the click after the cover had gone.
  expect(await simulator.requests('workUserPick')).toHaveLength(1)
})

test('a second tap on the plus button of a counted item picks nothing in the question that opens there', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const [noodles, oats] = [{ upc: '07092010378' }, { upc: '01234567890' }]
  // Without shelf capacity the scans of both items pass without a question. The noodles get room
  // for 999 only after the scans, so that the question comes with the plus button.
  await simulator.store({ items: [noodles, oats].map((item) => ({ ...item, shelfCapacityQty: 0 })) })
  await app.start()
  await page.getByText('Backroom Tool', { exact: true }).click()
  await app.screen('backroomToolStart').waitFor()
  await app.scan('B001001001', 'LABEL-TYPE-CODE128')
  const bin = app.screen('backroomToolMain')
  await bin.getByRole('button', { name: 'Finalize Bin' }).waitFor()
  for (const { upc } of [noodles, oats]) {
    // Both UPCs happen to have the check digit 5. The screen is searched for the number without
    // its leading zero.
    await app.scan(`${upc}5`)
    await expect(bin.getByText(upc.slice(1))).toBeVisible()
  }
  await simulator.store({ items: [{ ...noodles, shelfCapacityQty: 999 }] })

  const more = bin.getByRole('button', { name: 'Increase' }).last()
  const pick = page.getByRole('dialog').getByRole('button', { name: 'PICK' })
  // The place is measured before the question opens, since the second tap must go to the same
  // point whatever lies there by then.
  const { x, y, width, height } = (await more.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await hold(app, '.under-thumb')
  await tap()
  await pick.waitFor()
  // PICK has to begin above the tapped point. If it lay further down, the second tap would miss it
  // anyway and the test would prove nothing.
  expect((await pick.boundingBox())!.y).toBeLessThan(y + height / 2)
  const cover = () => getComputedStyle(document.querySelector('.unasked')!, '::after').visibility
  // The cover for dialogs that open by themselves must have ended. From here on, only the held
  // shield at the thumb's place can stop the tap.
  await expect.poll(() => page.evaluate(cover)).toBe('hidden')
  await tap()
  await letGo(app)
  await page.getByRole('button', { name: 'CANCEL' }).click()
  expect(await simulator.requests('workUserPick')).toEqual([])
})

test('a wait takes taps from the start, but its button only when it can be seen', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool()
  await hold(app, '.waiting, .waiting > *')
  // The reply takes a minute, so the wait is there during the whole test.
  await simulator.spoil({ operation: 'getOruItemInfoForUpc', delay: 60_000 })
  await app.scan('012345678905')
  const cancel = page.locator('.waiting button')
  // The button is in the page but can't be seen yet, so the usual wait for visibility would not
  // do.
  await cancel.waitFor({ state: 'attached' })
  const { x, y } = (await cancel.boundingBox())!
  // The point lies 9 pixels inside the button's corner. That the overlay is found there, not the
  // button, means that the overlay takes taps while its button doesn't yet.
  const atPlace = () =>
    page.evaluate(([x, y]) => document.elementFromPoint(x!, y!)!.className, [x + 9, y + 9])
  expect(await atPlace()).toContain('waiting')
  await letGo(app)
  await cancel.click()
  await expect(cancel).toBeHidden()
})

test('the same button takes every tap, whatever came between', async ({ app }) => {
  const { page } = app
  await app.startSalesFloorTool()
  await page.getByText('Section Work').click()
  await page.getByText('92 dry goods').click()
  await app.screen('sectionWorkCatg').getByText('A92-3').waitFor()
  // The shield can't run out by itself during this test, so both taps count because they meet the
  // same button, not because time has passed.
  await hold(app, '.under-thumb')
  const back = page.locator('header').getByRole('button').first()
  // The place is measured once. The header's button stays there while the screens below it change.
  const { x, y } = (await back.boundingBox())!
  for (const state of ['sectionWorkDepts', 'main-sales-floor-tool'] as const) {
    await page.touchscreen.tap(x + 20, y + 20)
    await expect(app.screen(state)).toBeVisible()
  }
})

/** Stops the time of a shield, so that a slow machine makes no difference. */
const hold = ({ page }: App, shield: string) =>
  page.addStyleTag({ content: `${shield} { animation-play-state: paused !important }` })

/**
 * The added style is recognised by its text, so the tests needn't keep hold of it. Once it is
 * gone, the animations run on and the shields end by themselves.
 */
const letGo = ({ page }: App) =>
  page.evaluate(() =>
    document
      .querySelectorAll('body style, head style')
      .forEach((style) => /play-state/.test(style.textContent!) && style.remove()),
  )

/** Taps twice at the same place, the second time when `next` has just appeared. */
async function tapTwice(app: App, button: Locator, next: Locator) {
  // A trial click does everything but click: it scrolls the button into view and waits until it is
  // still and can be hit. The place measured next is therefore the final one.
  await button.click({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  const tap = () => app.page.touchscreen.tap(x + width / 2, y + height / 2)
  // The shield must be stopped before the first tap, or it could be over by the time the second
  // one comes.
  await hold(app, '.under-thumb')
  await tap()
  // The second tap waits until the next thing is completely in view, the moment at which it could
  // be hit by mistake.
  await expect(next).toBeInViewport({ ratio: 1 })
  await tap()
  await letGo(app)
}

test('a second tap on a department doesn’t begin a section', async ({ app, simulator }) => {
  await app.startSalesFloorTool()
  await app.page.getByText('Section Work').click()
  const sections = app.screen('sectionWorkCatg')
  await tapTwice(app, app.page.getByText('92 dry goods'), sections.getByText('A92-3'))
  // Another tap has to work first, which shows that the list is still there. A section begun by
  // mistake would have led away from it.
  await sections.getByRole('tab', { name: 'GET' }).click()
  await expect(sections.getByRole('tab', { name: 'GET' })).toHaveAttribute('aria-selected', 'true')
  expect(await simulator.requests('beginSectionAudit')).toEqual([])
})

test('a second tap on DONE doesn’t finish the topstock step', async ({ app, simulator }) => {
  await app.startSalesFloorTool()
  await app.page.getByText('Section Work').click()
  await app.page.getByText('92 dry goods').click()
  await app.page.getByText('A92-1').click()
  await app.screen('sectionWorkScanAL').waitFor()
  await app.scan('40001', 'LABEL-TYPE-CODE128')
  const topStock = app.screen('sectionWorkTopStock')
  // The whole next screen is awaited, as the second tap could hit its button for the end of the
  // step.
  await tapTwice(app, app.screen('sectionWorkCheckMod').getByRole('button', { name: 'DONE' }), topStock)
  await app.scan('012345678905')
  await tapTwice(
    app,
    topStock.getByRole('button', { name: 'ALL TOPSTOCK SCANNED' }),
    app.screen('sectionWorkStockShelf'),
  )
  // This button belongs to the stocking step, so finding it proves that the second tap before
  // didn't go past that step.
  await app.screen('sectionWorkStockShelf').getByRole('button', { name: 'NOT ALL FIT' }).click()
  await expect(app.screen('sectionWorkItemsNotfit')).toBeVisible()
  expect(await simulator.requests('ALRemoveAllUPCsFromSection')).toEqual([])
})

test('a second tap on ALL ON CART skips no step, and UNDO covers no row', async ({ app }) => {
  const { page } = app
  await app.startSalesFloorTool()
  await page.getByText('Downstock').click()
  await app.screen('downstockMain').getByText('92 Dry Goods').click()
  await app.screen('downstockCategory').getByText('A92-1').click()
  const pull = app.screen('downstockPartOne')
  await app.scan('012345678905')
  const missing = pull.getByRole('button', { name: 'ITEM MISSING' })
  // A message that is fading out still has its button, so it is left out to measure the newest
  // one.
  const undo = page.locator('.toast:not(.fading)').getByRole('button', { name: 'UNDO' })
  // Each round reports one item as missing, until none is left. The count is taken once and then
  // checked against the list after each tap.
  for (let left = await missing.count(); left; left--) {
    await missing.first().click({ trial: true })
    // The tapped row disappears, so its place has to be measured before the click.
    const tapped = (await missing.first().boundingBox())!
    await missing.first().click()
    await expect(missing).toHaveCount(left - 1)
    const message = (await undo.boundingBox())!
    const rows = await Promise.all((await missing.all()).map((row) => row.boundingBox()))
    // A row is free if it ends above the message or begins below it: a row from 100 to 160 and a
    // message from 160 on pass. The place of the tapped row is checked as well, because a second
    // tap would land there.
    for (const row of [tapped, ...rows])
      expect(row!.y + row!.height <= message.y || row!.y >= message.y + message.height).toBe(true)
  }
  const stock = app.screen('downstockPartTwo')
  await tapTwice(app, pull.getByRole('button', { name: 'ALL ON CART' }), stock)
  // The button belongs to the second part of the work. It can be used only if the second tap
  // didn't skip that part.
  await stock.getByRole('button', { name: 'NOT ALL FIT' }).first().click()
  await expect(app.screen('edit-inventory')).toBeVisible()
})

test('a second tap on NEXT doesn’t complete the counts', async ({ app, simulator }) => {
  await simulator.store({ items: [{ upc: '07013010515', count: { salesFloorQty: 25, backroomQty: 0 } }] })
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.page.getByText('13 Paper Goods').click()
  const counts = app.screen('activities')
  const next = counts.getByRole('button', { name: 'Next' })
  await next.click()
  await expect(counts).toContainText('001/002/004')
  // The first Next led to the second location. This one leads to the last step, where Complete
  // appears, and the second tap must not press it.
  await tapTwice(app, next, counts.getByRole('button', { name: 'Complete' }))
  await counts.getByRole('tab', { name: 'Sales Floor' }).click()
  await expect(counts).toContainText('Toilet Paper')
  expect(await simulator.requests('completeCountsByDept')).toEqual([])
})

test('a second tap on the search button doesn’t take the keyboard from the search field', async ({ app }) => {
  const { page } = app
  await app.startSalesFloorTool()
  const field = page.getByRole('textbox')
  await tapTwice(app, page.getByRole('button', { name: 'Search' }), field)
  // Keys go to whatever has the focus, so the value arrives only if the second tap left it in the
  // field.
  await page.keyboard.type('123')
  await expect(field).toHaveValue('123')
})

/** Opens a pallet, and returns the rows of its items. */
async function openPallet(app: App, simulator: Simulator) {
  await simulator.store({ division: '18' })
  await app.start()
  await app.choose('Manage Pallet')
  await app.scan('00880001', 'LABEL-TYPE-CODE128')
  return app.screen('managePallet').locator('.swipe-row')
}

test('a second tap on the button of a row takes none of the actions that it opens', async ({
  app,
  simulator,
}) => {
  const row = (await openPallet(app, simulator)).filter({ hasText: 'Rolled Oats' })
  const remove = row.getByRole('button', { name: 'Remove from Pallet' })
  await tapTwice(app, row.getByRole('button', { name: 'More' }), remove)
  // The button can be clicked only while the row is still there, so the second tap can't have
  // removed the item already.
  await remove.click()
  await expect(row).toHaveCount(0)
})

test('an open row shows its quantity, and the tap that closes it doesn’t change that', async ({
  app,
  simulator,
}) => {
  const { page } = app
  // On a narrow screen the actions leave the least room for the quantity.
  await page.setViewportSize({ width: 320, height: 568 })
  const rows = await openPallet(app, simulator)
  const [oats, noodles] = [rows.nth(0), rows.nth(1)]
  const remove = page.getByRole('button', { name: 'Remove from Pallet' })
  const quantity = oats.getByRole('textbox')

  await swipeLeft(app, oats)
  // Lookup by role ignores hidden elements, so these two are the only buttons an open row offers.
  // Its More and Increase are out of reach.
  await expect(oats.getByRole('button')).toHaveText(['Remove from Pallet', 'View Details'])
  await expect(quantity).toBeInViewport({ ratio: 1 })
  const { x, y, width, height } = (await quantity.boundingBox())!
  // The taps go near the left edge, to the middle and near the right edge of the field. Each one
  // may close the row but neither change the 48 nor begin an entry, and the row is opened again
  // for the next.
  for (const part of [0.1, 0.5, 0.9]) {
    await page.touchscreen.tap(x + width * part, y + height / 2)
    await expect(remove).toBeHidden()
    await expect(quantity).toHaveValue('48')
    await expect(quantity).not.toBeFocused()
    await swipeLeft(app, oats)
    await expect(remove).toBeVisible()
  }
  await noodles.getByRole('button', { name: 'More' }).tap()
  await expect(noodles.getByRole('button')).toHaveText(['Remove from Pallet', 'View Details'])
  // The locator covers the whole page, so one button means that opening the second row has closed
  // the first.
  await expect(remove).toHaveCount(1)
})

test('an open row scrolls until the camera button covers none of its actions', async ({ app, simulator }) => {
  const { page } = app
  await page.setViewportSize({ width: 320, height: 568 })
  await simulator.store({ device: 'personal' })
  const row = (await openPallet(app, simulator)).filter({ hasText: 'Rolled Oats' })
  const endOf = (part: Locator) => part.evaluate((element) => element.getBoundingClientRect().bottom)
  const scan = page.getByRole('button', { name: 'SCAN' })
  await scan.waitFor()
  const { y } = (await scan.boundingBox())!
  const end = await endOf(row)
  // The list moves by the difference between the two edges, so that the closed row ends where the
  // camera button begins: with 500 and 480 it scrolls by 20. The actions of the opened row would
  // then lie behind the button.
  await page.locator('.scroll:visible').evaluate((list, by) => list.scrollBy(0, by), end - y)
  await row.getByRole('button', { name: 'More' }).tap()
  // The check is repeated, because the list may still be moving when the row opens.
  await expect.poll(() => endOf(row.getByRole('button', { name: 'View Details' }))).toBeLessThanOrEqual(y)
})

async function swipeLeft(app: App, row: Locator) {
  // The finger goes from 60 to 20 percent of the row's width at one height: in a row 320 pixels
  // wide that is 128 pixels to the left.
  const { x, y, width, height } = (await row.boundingBox())!
  await drag(app, [x + width * 0.6, y + height / 3], [x + width * 0.2, y + height / 3])
}

type Point = readonly [x: number, y: number]

async function drag({ page }: App, [x, y]: Point, [toX, toY]: Point) {
  // Playwright's touchscreen can only tap, so the drag is sent through the DevTools protocol,
  // which ties these tests to Chromium.
  const client = await page.context().newCDPSession(page)
  // The parts are shares of the way. Without any, the list of points is empty, as the protocol
  // demands for the end of a touch.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...parts: number[]) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: parts.map((part) => ({ x: x + (toX - x) * part, y: y + (toY - y) * part })),
    })
  await touch('touchStart', 0)
  // The steps in between make it a movement instead of a jump. A drag from 300 to -300 passes 240,
  // 150, 0 and -150.
  for (const part of [0.1, 0.25, 0.5, 0.75, 1]) await touch('touchMove', part)
  await touch('touchEnd')
}

test('after scrolling, the next tap counts at the same place, too', async ({ app, simulator }) => {
  const { page } = app
  await page.setViewportSize({ width: 320, height: 480 })
  const last = (await openPallet(app, simulator)).last()
  const more = last.getByRole('button', { name: 'Increase' })
  const list = app.screen('managePallet').locator('.scroll')
  // The place of the last row's button is measured with the list at its end. The list then goes
  // back to the top, so the first tap at this place meets something else.
  await list.evaluate((it) => (it.scrollTop = it.scrollHeight))
  const { x, y, width, height } = (await more.boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await list.evaluate((it) => (it.scrollTop = 0))
  // The button must be further down now, otherwise both taps would go to the same button and show
  // nothing about scrolling.
  expect((await more.boundingBox())!.y).toBeGreaterThan(y + height)
  await tap()
  const quantity = last.getByRole('textbox')
  const before = Number(await quantity.inputValue())
  await drag(app, [20, 300], [20, -300])
  // The drag is long enough to reach the end of the list, where the button is back at the measured
  // place. The tap must wait until the list has stopped there.
  await expect.poll(async () => (await more.boundingBox())!.y).toBe(y)
  await tap()
  // The second tap is at the same place as the first, but after the scrolling it is a new one and
  // raises the quantity by one.
  await expect(quantity).toHaveValue(String(before + 1))
})

test('a second tap on the button of a bin doesn’t close the menu that opens beside it', async ({ app }) => {
  await app.start()
  await app.choose('Binning')
  await app.scan('B001002003', 'LABEL-TYPE-CODE128')
  await app.screen('binningMain').waitFor()
  await app.scan('012345678905')
  await app.screen('binningMain').getByRole('button', { name: 'More' }).click()
  await app.page.getByRole('button', { name: 'Move Item' }).click()
  const entry = app.page.getByText('Delete Bin')
  // The second tap falls on the button beside the menu, outside of it, which would normally close
  // a menu. The click on the entry then needs it to be open.
  await tapTwice(app, app.screen('moveItemBinList').getByRole('button', { name: 'More' }).first(), entry)
  await entry.click()
  await expect(app.page.getByRole('dialog')).toContainText(/delete/i)
})

test('a second tap on the entry that opens more actions doesn’t close them', async ({ app }) => {
  await app.start()
  await app.choose('Sales Floor Tool', 'Modular/Aisle Maintenance')
  await app.screen('aisleLocZone').getByText('17 Aisles').click()
  await app.screen('aisleLocAisle').getByRole('button', { name: 'More' }).first().click()
  const entry = app.page.getByRole('button', { name: 'Clear' })
  // The tapped entry makes way for further actions in the same popover, so the second tap meets
  // the popover after its contents have changed.
  await tapTwice(app, app.page.locator('.popover').getByText('More'), entry)
  await entry.click()
  await expect(app.page.getByRole('dialog')).toContainText(/clear/i)
})

test('a second tap on an entry of the side menu doesn’t hide its options again', async ({ app }) => {
  await app.start()
  await app.choose()
  const menu = app.page.getByRole('navigation')
  const counts = menu.getByText('Counts', { exact: true })
  // The same entry shows and hides its options, so a second tap that counted would hide Counts
  // again.
  await tapTwice(app, menu.getByText('Sales Floor Tool', { exact: true }), counts)
  await counts.click()
  await expect(app.screen('sales-floor-tool.activities-dept-list')).toBeVisible()
})

test('the tap that ends the typing counts, also where the footer comes back', async ({ app, simulator }) => {
  const { page } = app
  const row = (await openPallet(app, simulator)).first()
  const [quantity, more] = [row.getByRole('textbox'), row.getByRole('button', { name: 'Increase' })]
  await quantity.tap()
  await page.keyboard.type('7')
  const { x, y, width, height } = (await more.boundingBox())!
  // The soft keyboard begins just below the row.
  await page.setViewportSize({ width: 360, height: Math.ceil(y + height) })
  // The smaller window hides the footer, as the soft keyboard would. It is still hidden when the
  // tap below begins.
  const save = page.getByRole('button', { name: 'Save' })
  await expect(save).toBeHidden()
  // This tap ends the typing, and the footer comes back while it is under way. It must still reach
  // the plus button and make the typed 7 an 8.
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  await expect(quantity).toHaveValue('8')
  await expect(save).toBeVisible()
})

test('a second tap on the menu button chooses no entry', async ({ app }) => {
  await app.startSalesFloorTool()
  await app.scan('012345678905')
  await app.screen('item-lookup').getByText('On Hand').first().waitFor()
  const entry = app.page.getByText('Create Pick', { exact: true })
  // The menu opens near its button, so a second tap could choose one of its entries before they
  // have been read.
  await tapTwice(app, app.page.locator('header').getByRole('button', { name: 'More' }), entry)
  await entry.click()
  await expect(app.page.getByRole('dialog')).toContainText('Create Pick')
})

/**
 * Answers the question, and taps the footer's last button as soon as the dialog has closed. The tap doesn't wait until
 * the button takes it, as a locator's `tap` does.
 */
async function answerAndTap({ page }: App, answer: string, button: Locator) {
  // The place is taken before the question is answered, so that no time passes for it between the
  // closing and the tap.
  const { x, y, width, height } = (await button.boundingBox())!
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: answer }).tap()
  await expect(dialog).toBeHidden()
  // The callback of a frame runs before the frame is painted and the timeout after it, so the tap
  // comes when the page without the dialog has been painted.
  await page.evaluate(() => new Promise((painted) => requestAnimationFrame(() => setTimeout(painted))))
  await page.touchscreen.tap(x + width / 2, y + height / 2)
}

// The tools differ in their screens, in the answer that declines the question and in the operation
// that finalizes the bin. The rest of the journey is the same.
for (const [tool, start, bin, answer, finalize, operation] of [
  ['Binning', 'binningEnterBin', 'binningMain', 'No', 'Finalize', 'binItem'],
  ['Backroom Tool', 'backroomToolStart', 'backroomToolMain', 'Cancel', 'Finalize Bin', 'finalizeAudit'],
] as const) {
  test(`${tool}: a tap that follows the last question at once finalizes the bin`, async ({
    app,
    simulator,
  }) => {
    // The sales floor has room for a case of it.
    const noodles = { upc: '07092010378', onHandQty: 90, backroomQty: 72, shelfCapacityQty: 48 }
    // Of the 90 pieces 72 are in the backroom, which leaves 18 on the sales floor and 48 - 18 = 30
    // free places. Scanning the item therefore raises a question.
    await simulator.store({ items: [noodles] })
    await app.start()
    await app.page.getByText(tool, { exact: true }).click()
    await app.screen(start).waitFor()
    await app.scan('B001001001', 'LABEL-TYPE-CODE128')
    const button = app.screen(bin).getByRole('button', { name: finalize })
    await button.waitFor()
    await app.scan('070920103785')
    await answerAndTap(app, answer, button)
    await expect(app.screen(start)).toBeVisible()
    // One request means that the tap right after the answer was neither lost nor counted twice.
    expect(await simulator.requests(operation)).toHaveLength(1)
  })
}
