/*
 * Follows an item that is missing on its shelf through the section work: the section is checked,
 * the item is scanned as out, and then it is fetched from a feature. The requests at the end show
 * what was recorded and which server a personal device used.
 */
import { expect, test } from './journey'

const oats = '012345678905'

test('on a personal device, an item that is out on its shelf is fetched from a feature', async ({
  app,
  simulator,
}) => {
  const { page } = app
  await simulator.store({
    device: 'personal',
    items: [{ upc: '01234567890', backroomQty: 0, isOnFeature: true }],
  })
  await app.startSalesFloorTool()
  await page.getByText('Section Work').click()
  await page.getByText('92 dry goods').click()
  await page.getByText('A92-1').click()
  await expect(app.screen('sectionWorkScanAL')).toContainText('Scan Aisle Location')
  await app.scan('40001', 'LABEL-TYPE-CODE128')
  await app.screen('sectionWorkCheckMod').getByRole('button', { name: 'DONE' }).click()
  // Both lists of outs are passed in turn: topstock has nothing, and the oats are scanned on the
  // next screen.
  await page.getByText('TOPSTOCK HAS NO ITEMS').click()
  await expect(app.screen('sectionWorkScanOuts')).toContainText('NO OUTS TO SCAN')
  await app.scan(oats)
  await expect(page.getByText('Scan a printer to link it')).toBeVisible()
  // The label needs a printer, and this scan links it before the work goes on.
  await app.scan('00A0F8123456', 'LABEL-TYPE-CODE128')
  await page.getByText('Likely On Feature').click()
  await page.getByText('FINALIZE THIS SECTION').click()

  const work = app.screen('sectionWorkCatg')
  await work.getByRole('tab', { name: 'GET 1' }).click()
  // The pattern [^]* matches line breaks too, so the two texts may stand on different lines.
  await expect(work).toContainText(/Rolled Oats[^]*On Feature/)
  await app.scan(oats)
  await expect(work).toContainText('Item Scanned')
  await work.getByRole('button', { name: 'DONE' }).click()
  await expect(page.getByText('Updates saved')).toBeVisible()
  await expect(work).toContainText('Select or Scan Section')

  const [clearing, ...more] = await simulator.requests('hunt')
  expect(JSON.parse(clearing!.body).SectionWorkHunt).toMatchObject([{ itemNumber: 123456, taskType: 'F' }])
  // The fetched item is cleared by a single request, not by one for each step.
  expect(more).toEqual([])
  const asked = (await simulator.requests()).filter(({ operation }) => /section|hunt|NOS/i.test(operation))
  // Comparing sets shows that all these requests went to one host.
  expect(new Set(asked.map(({ url }) => new URL(url).host))).toEqual(new Set(['gateway.korvo.test']))
})
