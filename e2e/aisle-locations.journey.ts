/*
 * One long journey through the aisle maintenance of the sales floor tool: it creates a zone, an
 * aisle and its sections, prints a label, and finally looks up another aisle by name. Each step
 * works on what the one before left on the screen, so the order can't be changed. While the
 * screens are driven, the helper for sent requests checks what reached the simulated server.
 */
import { expect, test, type App, type Simulator } from './journey'

const printer = '00A0F8123456'

test('an aisle is set up with its sections, found by its name, and its labels are printed', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await app.startSalesFloorTool()
  await page.getByText('Modular/Aisle Maintenance').click()
  const zones = app.screen('aisleLocZone')
  await expect(zones).toContainText(/Total Unconfirmed Modulars\s*3/)

  // No section count is passed, so the dialog is confirmed as it opens.
  await add(app, 'Add a zone')
  await expect(zones).toContainText(/C\s*0 Aisles/)
  expect(await sent(simulator, 'ALDefineZone')).toMatch(/zoneName>C<.*floor>First<.*description>Sales Floor</)
  await zones.getByText('C', { exact: true }).click()

  const aisles = app.screen('aisleLocAisle')
  await expect(aisles).toContainText('No aisles in zone')
  await add(app, 'Add an aisle', '3')
  await aisles.getByText('C 1', { exact: true }).click()
  const sections = app.screen('aisleLocSection')
  await expect(sections).toContainText(/C 1 - 1\s*C 1 - 2\s*C 1 - 3/)

  // Counting starts at zero, so this opens the second of the menus in the list.
  await sections.getByRole('button', { name: 'More' }).nth(1).click()
  await page.getByRole('menuitem', { name: 'Print' }).click()
  const labels = app.screen('aisleLocPrint')
  // The first attempt must be refused, because no printer has been scanned yet. The same button
  // works after the scan.
  await labels.getByRole('button', { name: 'Print' }).click()
  await expect(page.getByText('Printer not attached/Invalid MAC Id')).toBeVisible()
  await app.scan(printer, 'LABEL-TYPE-CODE128')
  await labels.getByRole('button', { name: 'Print' }).click()
  await expect(page.getByText('Label(s) sent to printer')).toBeVisible()
  await expect(sections).toContainText('C 1 - 3')
  expect(await sent(simulator, 'printLabelsForLocation')).toContain(`macAddress>${printer}<`)

  await page.getByRole('button', { name: 'Search' }).click()
  // The name is written in different ways: A12 is typed, the field turns it into A-12, and the
  // sections read A 12 - 3.
  await page.keyboard.type('A12')
  await expect(page.getByRole('textbox')).toHaveValue('A-12')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'A12 - Sections' })).toBeVisible()
  await expect(sections).toContainText('A 12 - 3')
})

/** Adds a zone, aisle or section with the header's menu. */
async function add(app: App, entry: string, sectionCount?: string) {
  const { page } = app
  await page.getByRole('banner').getByRole('button', { name: 'More' }).click()
  await page.getByText(entry, { exact: true }).click()
  if (sectionCount) await app.type(page.getByRole('dialog').getByRole('textbox'), sectionCount)
  await page.getByRole('dialog').getByRole('button', { name: 'Add' }).click()
}

/**
 * Returns the body of the one request for an operation. It fails if there was none or more than
 * one, so call it before a journey repeats the operation.
 */
const sent = async (simulator: Simulator, operation: string) => {
  const requests = await simulator.requests(operation)
  expect(requests).toHaveLength(1)
  return requests[0]!.body
}
