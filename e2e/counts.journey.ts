/*
 * Checks the count lists of departments, from the choice of a department to its completion. The
 * journeys share openCounts, and they set up the simulated store before or during the walk to
 * bring about the state they need. Features stored before the start decide which screen a
 * department opens: the activities, the list for several items of a club, or a plain item list.
 */
import { expect, test, type App, type Simulator } from './journey'

const list = 'sales-floor-tool.activities-dept-list'
const tissues = { upc: '07013010515', count: { salesFloorQty: 25, backroomQty: 0 } }
const napkins = { upc: '07013010789', count: { salesFloorQty: 2.5 } }

async function openCounts(app: App) {
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  return app.screen(list)
}

test('a department is counted, completed and reset', async ({ app, simulator }) => {
  const { page } = app
  const departments = await openCounts(app)
  // An array makes the check strict: exactly these five buttons, in this order.
  await expect(departments.getByRole('button')).toHaveText([
    /1 Dairy/,
    /13 Paper Goods\s*3/,
    /34 Cleaning\s*Completed/,
    /66 Toys/,
    /92 Dry Goods/,
  ])
  await departments.getByText('13 Paper Goods').click()

  const flow = app.screen('activities')
  await expect(flow.locator('.list > *')).toHaveCount(3)
  await flow.getByRole('button', { name: 'Next' }).click()
  await expect(flow).toContainText('001/002/004')
  await flow.getByRole('button', { name: 'Next' }).click()
  const complete = flow.getByRole('button', { name: 'Complete' })
  await expect(complete).toBeDisabled()

  // The counts arrive in the store while the department is open, as if someone else had sent them.
  // Tissues have both quantities and are done. Napkins lack the backroom quantity, so they show as
  // incomplete.
  await simulator.store({ items: [tissues, napkins] })
  await flow.getByRole('tab', { name: 'Sales Floor' }).click()
  // Both counted items have left this tab, and just the uncounted one remains.
  await expect(flow.locator('.list > *')).toHaveText([/Toilet Paper/])
  await flow.getByRole('tab', { name: 'Summary' }).click()
  // The s flag lets the dots run across line breaks. A count of 2.5 is shown with two decimals.
  await expect(flow).toContainText(/Napkins White.*SF: 2.50.*BR: Incomplete/s)
  await expect(flow).toContainText(/Counted.*Facial Tissues.*SF: 25.*BR: 0/s)

  await complete.click()
  await expect(page.getByRole('dialog')).toContainText('partially counted')
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByText('Counts completed')).toBeVisible()
  // The name can match more than one button once the list also has a Recent part, hence last()
  // wherever this locator is used.
  const paper = departments.getByRole('button', { name: '13 Paper Goods' })
  await expect(paper.last()).toContainText('Completed')

  await paper.last().click()
  await expect(page.getByRole('dialog')).toContainText('Would you like to reset the department')
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByText('Department has been reset')).toBeVisible()
  await expect(flow.last()).toContainText('Toilet Paper')
  await app.pressBack()
  await expect(departments).toContainText('Recent')
  // The reset has to clear the mark in the list as well, not just bring back the items in the
  // department.
  await expect(paper.last()).not.toContainText('Completed')
})

test('a club counts several items at a time, and requests more counts', async ({ app, simulator }) => {
  const { page } = app
  // The features must be stored before openCounts starts the app, or the department would open in
  // another screen.
  await enterClub(simulator)
  const departments = await openCounts(app)
  await departments.getByText('92 Dry Goods').click()
  const flow = app.screen('multi-sku-counts')
  await expect(flow).toContainText(/In Progress.*Basmati Rice.*SF: 5.*Not Started.*Rolled Oats/s)
  await expect(flow.getByRole('button', { name: 'Complete Category' })).toBeDisabled()
  await flow.getByRole('tab', { name: 'Bin' }).click()
  await expect(flow).toContainText('A12-3')
  await page.getByRole('button', { name: 'Search' }).click()
  await app.type(page.getByPlaceholder('Scan/Enter Bin #'), '40001')
  await page.keyboard.press('Enter')
  const found = app.screen('activities-bin-search')
  await found.getByRole('button', { name: 'More' }).click()
  await found.getByRole('button', { name: 'Print' }).click()
  // No printer is linked yet, so Print leads to the setup first. The scan there links one, and the
  // second Print sends the label.
  await app.screen('printer-setup').waitFor()
  await app.scan('00A0F8123456', 'LABEL-TYPE-CODE128')
  await page.getByRole('button', { name: 'Print', exact: true }).click()
  await expect(page.getByText('Label(s) sent to printer')).toBeVisible()
  await expect(found).toContainText('A92-1')
  // One step back leaves the search, the next one leaves the category.
  await app.pressBack()
  await app.pressBack()

  await page.getByRole('button', { name: 'More' }).click()
  await page.getByText('Counts on Demand').click()
  const demand = app.screen('counts-on-demand-dept-list')
  await demand.getByRole('button', { name: 'Add' }).click()
  // Add without a choice gives a hint instead of a request.
  await expect(page.getByText('Choose one from the list first')).toBeVisible()
  await demand.getByText('70 Electronics').click()
  await demand.getByRole('button', { name: 'Add' }).click()
  await expect(page.getByText('Counts on Demand processing')).toBeVisible()
  await expect(departments).toContainText(/70 Electronics\s*4/)
})

async function enterClub(simulator: Simulator) {
  const features = ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS']
  await simulator.store({ site: '6321', division: '18', features })
}

test('a list of a thousand items builds only the rows in view, and the last one can be reached', async ({
  app,
  simulator,
}) => {
  // Names of one and two lines alternate irregularly, so rows differ in height and a position
  // can't be worked out by multiplying. Places divisible by 3 get the long name, which includes
  // the last one, 999.
  const items = Array.from({ length: 1000 }, (_, place) => ({
    upc: String(60000000000 + place),
    description: `Light bulb ${place}${place % 3 ? '' : ' with a name that takes more than a single line'}`,
    acctDeptNbr: '70',
    count: {},
  }))
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-SF-CNT-NO-BIN'], items })
  const departments = await openCounts(app)
  await departments.getByText('70 Electronics').click()
  const page = app.screen('activities-dept-item-list')
  await expect(page).toContainText(/Not Counted\s*1000 Item/)
  const last = page.getByText('Light bulb 999 ')
  // The row is not merely out of sight: it must be absent from the page.
  await expect(last).toHaveCount(0)
  // Scrolls again at each try, because scrollHeight is read anew and may have changed as further
  // rows were built. The short timeout of 200 ms keeps a failed try from using up the time for the
  // next.
  await expect(async () => {
    await page.locator('.scroll').evaluate((list) => (list.scrollTop = list.scrollHeight))
    await expect(last).toBeInViewport({ timeout: 200 })
  }).toPass()
  expect(await page.getByRole('button').count()).toBeLessThan(50)
  await last.click()
  await expect(app.screen('edit-inventory')).toContainText('Light bulb 999')
  await app.pressBack()
  // Going back must restore the scroll position. At the top of the list, this row would not even
  // exist.
  await expect(last).toBeInViewport()
})
