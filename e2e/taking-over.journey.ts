/*
 * Checks that work of several requests is completed under the associate who began it, although
 * somebody else signs in halfway. Both journeys prepare their work up to the last tap or scan, and
 * hand that to takeOverDuring, which holds back the reply to the first of the requests. Afterwards
 * the simulator's record must show the rest of the work before the new sign-in, with the right
 * user on each side. The screens then show the new associate the finished result.
 */
import { bin, expect, test, type App, type Simulator } from './journey'

const oats = '012345678905'
const milk = '07001010241'
const label = 'LABEL-TYPE-CODE128'

/**
 * Tom signs in on Maria's device while it waits for the reply to this operation. He has to wait until her work is
 * finished. Then the app looks as if it had just started.
 */
async function takeOverDuring(
  operation: string,
  act: () => Promise<unknown>,
  { app, simulator }: { app: App; simulator: Simulator },
) {
  const { page } = app
  let answer = () => {}
  // A promise runs its function at once, so `answer` already lets the reply go when the route is
  // set up.
  const isDue = new Promise<void>((resolve) => (answer = resolve))
  await page.route(`**/${operation}`, async (route) => {
    // The simulator carries out the operation right away and only its reply is held back. The app
    // is left in the middle of its work, with further requests still to send.
    const response = await route.fetch()
    await isDue
    await route.fulfill({ response })
  })
  await simulator.forget()
  await act()
  // The new associate may come only after the operation has reached the simulator. An earlier
  // change could be noticed before the work has begun.
  await expect.poll(() => simulator.requests(operation)).toHaveLength(1)
  await simulator.store({ user: { userid: 'tnguyen' } })
  await page.evaluate(() => document.dispatchEvent(new Event('resume')))
  // This is the overlay's whole text, so it has no "Cancel" button.
  await expect(page.locator('.waiting')).toHaveText('Finishing the previous associate’s work')
  answer()

  await expect(app.screen('landingPage')).toContainText('Sales Floor Tool')
  // No message or question of the former associate may be left over, and the check of the screens
  // below does the same for a second screen.
  expect(await page.locator('.toast, [role=dialog]').allTextContents()).toEqual([])
  await expect(page.locator('.screen')).toHaveCount(1)
  await app.choose('Sales Floor Tool')
  await expect(page.getByRole('navigation')).toContainText('tnguyen')
}

/** The requests of these operations in their order, each with the user id or token that it holds. */
const requested = async (simulator: Simulator, operations: RegExp) =>
  (await simulator.requests())
    .filter(({ operation }) => operations.test(operation))
    .map(({ operation, headers, body }) => [
      operation,
      headers['kvt-svc-usertoken'] ?? /userid\W+(\w+)/i.exec(body)?.[1],
    ])

/**
 * The first request is recognised by the user id in its body, the second by the token in its
 * header, which has precedence. In the expected lists they stand after the former associate's
 * requests, which proves the order.
 */
const signIn = [
  ['AppConfigService', 'tnguyen'],
  ['audits', 'token-tnguyen'],
]

test('a section gets its new modular before the next associate takes over', async ({ app, simulator }) => {
  const { page } = app
  const content = app.screen('aisleLocSetup')
  // The section is opened twice, by the first associate and later by the second, who has to find
  // the new modular there.
  const openSection = async () => {
    await expect(app.screen('aisleLocZone')).toContainText('2 Zones')
    await app.scan('40001', label)
  }
  await app.startSalesFloorTool({ standIn: 'native' })
  await page.getByText('Modular/Aisle Maintenance').click()
  await openSection()
  await expect(content).toContainText('DRY GOODS 1')
  await content.getByRole('button', { name: 'Assign Modular' }).click()
  const batch = app.screen('aisleLocScanMod')
  await expect(batch).toContainText('Scan Item to Assign Modular')
  await app.scan(milk, label)
  await expect(batch).toContainText('DAIRY 1')
  const finish = () => batch.getByRole('button', { name: 'DONE' }).click()
  // The old modular is already removed when the reply is held back. Stopping here would leave the
  // section without any, so the assignment has to follow.
  await takeOverDuring('ALRemoveAllModularsFromSection', finish, { app, simulator })

  expect(await requested(simulator, /^AL(Remove|Assign)|AppConfig|audits/)).toEqual([
    // This operation's request holds no user id.
    ['ALRemoveAllModularsFromSection', undefined],
    ['ALAssignModularToSection', 'mlopez7'],
    ...signIn,
  ])
  // The menu is still open from the end of takeOverDuring, so its entry can be tapped directly.
  await page.getByRole('navigation').getByText('Modular/Aisle Maintenance').click()
  await openSection()
  await expect(content).toContainText('DAIRY 1')
  await expect(content).not.toContainText('DRY GOODS 1')
})

test('an item that is being moved reaches its new bin before the next associate takes over', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const held = (quantity: number) => [{ upc: '01234567890', quantity, pickQuantity: 0 }]
  const item = { upc: oats, onHandQty: 18, backroomQty: 18, shelfCapacityQty: 0 }
  // The bins hold 6 and 12, together the 18 on hand. After the move, the second bin must hold all
  // 18.
  await simulator.store({ items: [item], bins: [bin(1, held(6)), bin(2, held(12))] })
  await app.start({ standIn: 'native' })
  await page.getByText('Backroom Tool').click()
  await expect(app.screen('backroomToolStart')).toContainText('Scan Bin to CAP')
  await app.scan('B001001001', label)
  const count = app.screen('backroomToolMain')
  await expect(count.getByRole('button', { name: 'Finalize Bin' })).toBeVisible()
  await app.scan(oats)
  await count.locator('.bin-item').getByRole('button', { name: 'More' }).click()
  await page.getByText('Move Item', { exact: true }).click()
  await expect(app.screen('moveItemBinList')).toContainText('001/001/002')
  const chooseBin = () => app.scan('B001001002', label)
  // Between the removal and the binning the item is in neither bin as far as the 6 pieces are
  // concerned, so this is the moment at which a change would lose them.
  await takeOverDuring('removeItemFromBin', chooseBin, { app, simulator })

  // The pattern is anchored at both ends to leave other operations out. It doesn't match the
  // audits, hence just the first request of the sign-in.
  expect(await requested(simulator, /^(removeItemFromBin|binItem|AppConfigService)$/)).toEqual([
    ['removeItemFromBin', 'mlopez7'],
    ['binItem', 'mlopez7'],
    signIn[0],
  ])
  // The count of the first bin was cancelled, so colleagues can count it.
  expect(await requested(simulator, /^cancelAudit$/)).toEqual([['cancelAudit', 'mlopez7']])
  await page.getByRole('navigation').getByText('Home').click()
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
  await app.scan(oats)
  const places = app.screen('item-lookup')
  // The flag s lets the dot match line breaks, because the quantity and the place may stand on
  // different lines.
  await expect(places).toContainText(/18\s*Bin.*Backroom\s*001\/001\/002/s)
  await expect(places).not.toContainText('001/001/001')
})
