/*
 * Works through a section after startSection has brought the app to the check of its modular. The
 * first test watches the events that are reported, prints a missing label, and goes back screen by
 * screen to the menu. The second finishes the section on a personal device, then checks the
 * report, the host of the section's requests, and that no events were sent.
 */
import { expect, test } from './journey'
import { startSection } from './section-steps'

const label = 'LABEL-TYPE-CODE128'
const events = 'kv.oru.sectionwork.data'

test('a section is chosen and its modular checked, and both are reported to the event stream', async ({
  app,
  simulator,
}) => {
  await simulator.store({ site: '100' })
  await startSection(app)
  // Events are sent without a sign on the screen, so the record is polled until more than eight
  // have arrived; the start of the work must be among them.
  await expect.poll(async () => (await simulator.requests(events)).length).toBeGreaterThan(8)
  // The event is taken from the answer's body, not from the request's, and just the first entry of
  // its data is looked at.
  const told = (await simulator.requests(events)).map(({ answer }) => JSON.parse(answer!.body).event.data[0])
  const started = told.find(({ actionPerformed }) => actionPerformed.action === 'SECTION_WORK_STARTED')
  expect(started).toMatchObject({ aisleLocation: 'A92-1', modDeptNumbers: [92] })

  await app.screen('sectionWorkCheckMod').getByRole('button', { name: 'Label Missing?' }).click()
  await app.screen('print-mod-label').getByRole('button', { name: 'PRINT' }).first().click()
  const setup = app.screen('printer-setup')
  // The setup is ready for the printer's scan once its options exist; in a closed select they are
  // present but not visible.
  await expect(setup.getByRole('option').first()).toBeAttached()
  await app.scan('00A0F8123456', label)
  await setup.getByRole('button', { name: 'Print', exact: true }).click()
  await expect.poll(async () => (await simulator.requests('printLabel')).length).toBe(1)
  await expect(app.screen('print-mod-label')).toBeVisible()

  // The device's back key does the same as the header's back button.
  for (const screen of ['sectionWorkCheckMod', 'sectionWorkScanAL', 'sectionWorkCatg'] as const) {
    await app.pressBack()
    await expect(app.screen(screen)).toBeVisible()
  }
  // The department was chosen before the category, so two steps back are needed from the
  // categories to the main screen.
  await app.pressBack()
  await app.pressBack()
  await expect(app.screen('main-sales-floor-tool')).toBeVisible()
})

test('a personal device works a section through the gateway only, and sends no events', async ({
  app,
  simulator,
}) => {
  await simulator.store({ device: 'personal' })
  await startSection(app)
  await app.screen('sectionWorkCheckMod').getByRole('button', { name: 'DONE' }).click()
  await app.screen('sectionWorkTopStock').getByRole('button', { name: 'TOPSTOCK HAS NO ITEMS' }).click()
  await app.scan('40000123456', label)
  // The next scan has to be taken for a printer, so it must wait for this prompt.
  await app.page.getByText('Scan a printer to link it').waitFor()
  await app.scan('00A0F8123456', label)
  await app.page.getByText('Continue Scanning').click()
  await app.page.getByRole('button', { name: 'FINALIZE THIS SECTION' }).click()
  // The next section is checked first, to be sure that the list is there before the finished one
  // is found missing.
  await expect(app.screen('sectionWorkCatg')).toContainText('A92-2')
  await expect(app.screen('sectionWorkCatg')).not.toContainText('A92-1')

  const [report] = await simulator.requests('sectionwork')
  // Status F goes with the finalized section. The one detail holds the scanned bin and the
  // quantity put into it.
  expect(JSON.parse(report!.body).SectionWorkAudit).toMatchObject({
    auditStatus: 'F',
    OutDetails: [{ taskType: 'BR', taskLocation: '001/001/001', binnedQty: 4 }],
  })
  // Picks out the operations of section work by parts of their names, in upper or lower case, so
  // that other requests of the app don't matter.
  const asked = (await simulator.requests()).filter(({ operation }) =>
    /section|hunt|ALV|NOS|rule/i.test(operation),
  )
  // Compares the hosts with a list of the same length that holds the gateway throughout, so a
  // failure shows which host differed.
  expect(asked.map(({ url }) => new URL(url).host)).toEqual(asked.map(() => 'gateway.korvo.test'))
  expect(await simulator.requests(events)).toEqual([])
})
