/*
 * Two journeys that start with the same opened bin: one collects repeated scans of an item into a
 * single binning request, the other moves an item elsewhere and deletes a bin. Both check the
 * requests as well as the screens, since the number of requests and their destination matter here.
 */
import { expect, test, type App } from './journey'

const OATS = '012345678905'
const BIN = 'LABEL-TYPE-CODE128'

/**
 * Starts the app, opens a bin by its label and returns the list of its content. Anything the
 * simulator should know must be stored before this call.
 */
async function fillBin(app: App) {
  await app.start()
  await app.choose('Binning')
  await expect(app.screen('binningEnterBin')).toContainText('Scan/Enter Bin #')
  await app.scan('B001002003', BIN)
  const list = app.screen('binningMain')
  await expect(list).toContainText('001/002/003')
  return list
}

test('an item that is scanned three times is binned in one request, after the bin’s label was printed', async ({
  app,
  simulator,
}) => {
  const { page } = app
  const list = await fillBin(app)
  // Each scan adds 12. Waiting for the new quantity keeps the next scan from coming too early.
  for (const quantity of ['12', '24', '36']) {
    await app.scan(OATS)
    await expect(list.getByRole('textbox')).toHaveValue(quantity)
  }

  await page.getByRole('banner').getByRole('button', { name: 'More' }).click()
  await page.getByText('Print Bin Label').click()
  // No printer is linked yet, so the app asks for one before it prints.
  await expect(app.screen('printer-setup')).toBeVisible()
  await app.scan('00A0F8123456', BIN)
  await app.screen('printer-setup').getByRole('button', { name: 'Print' }).click()
  await expect(page.getByText('Label(s) sent to printer')).toBeVisible()
  const [label] = await simulator.requests('PrintBinLabel')
  await list.getByRole('button', { name: 'Finalize' }).click()
  await expect(app.screen('binningEnterBin')).toContainText('Scan/Enter Bin #')
  // Further requests would end up in the second part, which must be empty: three scans lead to one
  // request with 36.
  const [binned, ...more] = await simulator.requests('binItem')
  expect(more).toEqual([])
  expect(binned!.body).toContain('<ns:binningQty>36</ns:binningQty>')
  // The label must carry the same location code as the binning request, so both mean the same bin.
  const sgln = /<SGLN>(.*)<\/SGLN>/.exec(binned!.body)![1]!
  expect(label!.body).toContain(sgln)
})

test('on a personal device, an item is moved to another bin, and a bin is deleted', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await simulator.store({
    device: 'personal',
    items: [{ upc: '01234567890', shelfCapacityQty: 0 }],
    audits: [{ id: '7', status: 'INITIAL' }],
    precounts: ['0614141000012.1000'],
  })
  const list = await fillBin(app)
  const bins = app.screen('moveItemBinList')
  // Scans the item into the opened bin and goes on to the choice of another bin. It needs the
  // bin's list on the screen.
  const openMove = async () => {
    await app.scan(OATS)
    await list.getByRole('button', { name: 'More', expanded: false }).click()
    await list.getByRole('button', { name: 'Move Item' }).click()
    await expect(bins).toContainText('001/001/001')
  }
  await openMove()
  await app.scan('B001001001', BIN)
  await expect(page.getByText('Item moved successfully')).toBeVisible()
  await expect(list).not.toContainText('Rolled Oats')
  // Exactly one binning request is expected, and it must not go to port 60402, unlike the forced
  // ones checked next.
  expect((await simulator.requests('binItem')).map(({ url }) => url)).toEqual([
    expect.not.stringContaining(':60402'),
  ])
  expect((await simulator.requests('forcedIntoBin')).every(({ url }) => url.includes(':60402'))).toBe(true)
  expect(await simulator.requests('removeItemFromBin')).toEqual([])

  // The move took the item off the list, so it is scanned again to get back to the choice of bins.
  await openMove()
  await bins.getByRole('button', { name: 'More' }).click()
  await page.getByText('Delete Bin').click()
  await expect(page.getByRole('dialog')).toContainText('Precounted Bin')
  await page.getByRole('button', { name: 'DELETE' }).click()
  await expect(page.getByText('Bin 001/001/001 has been successfully deleted')).toBeVisible()
  await expect(list).toBeVisible()
})
