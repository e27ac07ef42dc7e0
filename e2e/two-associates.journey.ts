/*
 * Lets two associates work against one simulated store, each in a browser context of their own, so
 * that they share the store's state but neither cookies nor storage. One test has both work the
 * same section and compares the resulting gets and locations; the other leaves bin audits open and
 * checks when a colleague may count the bin. The simulator's user is switched between the two
 * starts, so the order of starting decides who is signed in where.
 */
import { withCheckDigit } from '../simulator/store/item'
import { App, bin, expect, test } from './journey'
import { startSection } from './section-steps'

const shelf = 'LABEL-TYPE-CODE128'

async function startTopStock(app: App) {
  await startSection(app)
  await app.screen('sectionWorkCheckMod').getByRole('button', { name: 'DONE' }).click()
  await app.screen('sectionWorkTopStock').waitFor()
}

async function saveTopStock(app: App, label: string) {
  await app.scan(label)
  await app.screen('sectionWorkTopStock').getByRole('button', { name: 'ALL TOPSTOCK SCANNED' }).click()
  await app.screen('sectionWorkScanOuts').waitFor()
}

/**
 * Works through the labels in order. The first one, at place 0, brings up the request for a
 * printer, which has to be linked before scanning can continue; later labels of the same associate
 * skip that step. With Rolled Oats and Mac & Cheese, the printer is scanned after Rolled Oats
 * alone.
 */
async function scanOuts(app: App, ...labels: string[]) {
  for (const [place, label] of labels.entries()) {
    await app.scan(label)
    if (!place) {
      await app.page.getByText('Scan a printer to link it').waitFor()
      await app.scan('00A0F8123456', shelf)
    }
    await app.page.getByText('Continue Scanning').click()
  }
}

const close = (app: App) => app.page.getByRole('button', { name: 'FINALIZE THIS SECTION' }).click()

test('two associates work the same section, and no item is lost or fetched twice', async ({
  app,
  simulator,
  browser,
  address,
}) => {
  const { items } = await simulator.state()
  const itemNamed = (name: string) => items.find(({ description }) => description === name)!
  // Stored numbers may lack leading zeros, so they are padded to eleven digits before the check
  // digit is added: 1234567890 becomes 01234567890 and then 012345678905.
  const labelOf = (name: string) => withCheckDigit(itemNamed(name).upc.padStart(11, '0'))
  const above = { zone: 'A', aisle: '92', section: '1', relationshipType: '7' }
  // Spaghetti starts out in the place that the top stock scans fill. Neither associate scans it,
  // so it must be gone from there at the end.
  await simulator.store({ gets: [], items: [{ upc: itemNamed('Spaghetti').upc, salesFloor: [above] }] })

  await startTopStock(app)
  await simulator.store({ user: { userid: 'bsmith' } })
  const context = await browser.newContext()
  const colleague = new App(await context.newPage(), address)
  await startTopStock(colleague)

  // The colleague saves first, so the later save for the same section has to add Basmati Rice
  // without removing Black Beans.
  await saveTopStock(colleague, labelOf('Black Beans'))
  await saveTopStock(app, labelOf('Basmati Rice'))
  await scanOuts(colleague, labelOf('Rolled Oats Wholegrain'))
  await scanOuts(app, labelOf('Rolled Oats Wholegrain'), labelOf('Mac & Cheese'))

  await close(colleague)
  await expect(colleague.screen('sectionWorkCatg')).toContainText('A92-2')
  const reports = async () => (await simulator.requests('sectionwork')).filter(({ answer }) => answer)
  // The colleague's report must be answered before the other associate closes, or the question
  // below could still name Rolled Oats.
  await expect.poll(async () => (await reports()).length).toBe(1)
  await close(app)
  const question = app.page.getByText('still missing on the shelf?')
  await expect(question).toContainText('Mac & Cheese')
  await expect(question).not.toContainText('Rolled Oats')
  await app.page.getByRole('button', { name: 'Yes' }).click()
  await expect(app.screen('sectionWorkCatg')).not.toContainText('A92-1')
  await expect.poll(async () => (await reports()).length).toBe(2)

  const store = await simulator.state()
  const nameOf = (itemNbr: string) => items.find((item) => item.itemNbr === itemNbr)!.description
  // Both associates scanned Rolled Oats, yet it may be listed just once.
  expect(store.gets.map(({ itemNbr }) => nameOf(itemNbr))).toEqual(['Rolled Oats Wholegrain', 'Mac & Cheese'])
  const isAbove = ({ salesFloor }: (typeof items)[number]) =>
    salesFloor.some(({ section, relationshipType }) => section === '1' && relationshipType === '7')
  // The names come in the order of the store's items, not in the order of the scans.
  expect(store.items.filter(isAbove).map(({ description }) => description)).toEqual([
    'Basmati Rice',
    'Black Beans',
  ])
  await context.close()
})

test('a bin whose count was cancelled unheard, or cut off by a restart, is free for a colleague', async ({
  app,
  simulator,
  browser,
  address,
}) => {
  await simulator.store({ bins: [bin(1, []), bin(2, [])] })
  const openBackroom = async (associate: App) => {
    await associate.start()
    await associate.page.getByText('Backroom Tool').click()
    await expect(associate.screen('backroomToolStart')).toContainText('Scan Bin to CAP')
  }
  const openBin = (associate: App, label: string) => associate.scan(label, shelf)
  const isCounted = (associate: App) =>
    expect(associate.screen('backroomToolMain')).toContainText('Begin Scanning Items')

  await openBackroom(app)
  await openBin(app, 'B001001001')
  // The audit must exist in the store before its cancellation is dropped, or back could be pressed
  // with nothing to cancel.
  await expect.poll(async () => (await simulator.state()).binAudits).toHaveLength(1)
  await simulator.spoil({ operation: 'cancelAudit', drop: true })
  await app.pressBack()
  await expect(app.page.getByText('An error occurred while canceling the audit')).toBeVisible()

  await simulator.store({ user: { userid: 'bsmith' } })
  const context = await browser.newContext()
  const colleague = new App(await context.newPage(), address)
  await openBackroom(colleague)
  await openBin(colleague, 'B001001001')
  await expect(colleague.page.getByRole('dialog')).toContainText('already in progress by mlopez7')
  await colleague.page.getByRole('button', { name: 'OK' }).click()

  // Opening another bin must also make up for the dropped cancellation: the store ends with the
  // audit of bin 2 alone, which frees bin 1 for the colleague.
  await openBin(app, 'B001001002')
  await expect
    .poll(async () => (await simulator.state()).binAudits.map(({ sgln }) => sgln))
    .toEqual([bin(2, []).sgln])
  await openBin(colleague, 'B001001001')
  await isCounted(colleague)
  await colleague.pressBack()

  // The next associate finds the device restarted.
  await app.start()
  // Bin 1 is released by the colleague's back press. The audit of bin 2 was still open when the
  // app restarted, so the start has to release it.
  await expect.poll(async () => (await simulator.state()).binAudits).toEqual([])
  await context.close()
})
