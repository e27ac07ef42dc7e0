import { chromium, type Browser } from '@playwright/test'
import type { PlaceName } from '../../src/core/screens/place'
import { App, Simulator } from '../journey'
import { slowPage } from './slow-page'
import { median } from './start-ups'

const TIMES = 9
/** After this time, the usage log has been sent and messages have faded. */
const SETTLED_MS = 6000
const JS_FLAGS = '--js-flags=--jitless --no-lazy-feedback-allocation'
const BARCODES = ['012345678905', '070920103785']

/** Measures the time from a scan to the first request. */
export async function measureScans(browser: Browser, address: string) {
  const { page, close } = await slowPage(browser)
  const app = new App(page, address)
  await app.startSalesFloorTool()
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    await page.evaluate(untilIdle)
    times.push(await page.evaluate(timeScan, BARCODES[time % 2]!))
  }
  await close()
  return median(times)
}

/**
 * Measures the time from the tap that unfolds a card of 1,000 items to the first frame with rows. Also returns the
 * reply that held the items.
 */
export async function measureList(browser: Browser, address: string) {
  const items = Array.from({ length: 1000 }, (_, place) => ({
    upc: String(60000000000 + place),
    description: `Light bulb ${place}`,
    acctDeptNbr: '70',
    count: {},
  }))
  const simulator = new Simulator(address)
  await simulator.store({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-SF-CNT-NO-BIN'], items })
  const { page, close } = await slowPage(browser)
  const app = new App(page, address)
  await app.start()
  await app.choose('Sales Floor Tool', 'Counts')
  await app.screen('sales-floor-tool.activities-dept-list').getByText('70 Electronics').click()
  await app.screen('activities-dept-item-list').getByText('Light bulb 0').waitFor()
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) times.push(await page.evaluate(timeUnfolding))
  await close()
  const [request] = await simulator.requests('getDeptCountDetails')
  await simulator.reset()
  return { shown: median(times), reply: request!.answer!.body }
}

type Work = (app: App) => Promise<void>

/**
 * Measures the app's memory after doing something 20 times, and after 200 times. The browser runs without a compiler,
 * because compiled code would add to the memory. For the same reason it collects its statistics about functions from
 * the first call on.
 */
export async function measureMemory(executablePath: string | undefined, address: string, doTenTimes: Work) {
  const browser = await chromium.launch({ executablePath, args: [JS_FLAGS] })
  const page = await browser.newPage({ viewport: { width: 360, height: 640 } })
  const tools = await page.context().newCDPSession(page)
  const memory = async () => {
    await page.waitForTimeout(SETTLED_MS)
    await tools.send('HeapProfiler.collectGarbage')
    return (await tools.send('Runtime.getHeapUsage')).usedSize / 1e6
  }
  const app = new App(page, address)
  await app.start()
  for (let round = 0; round < 2; round++) await doTenTimes(app)
  const early = await memory()
  for (let round = 2; round < 20; round++) await doTenTimes(app)
  const late = await memory()
  await browser.close()
  return { early, late }
}

/** Looks up ten items in a row without going back to the landing page. */
export const lookUpTenTimes: Work = async (app) => {
  const item = app.screen('item-lookup')
  if (!(await item.isVisible())) await app.screen('landingPage').getByText('Sales Floor Tool').click()
  for (let time = 0; time < 10; time++) {
    await app.page.evaluate(untilIdle)
    await app.scan(BARCODES[time % 2]!)
    await item
      .getByText(['Rolled Oats', 'Mac & Cheese'][time % 2]!)
      .first()
      .waitFor()
  }
}

export const changeScreensTenTimes: Work = async (app) => {
  const shows = (state: PlaceName) => app.screen(state).filter({ visible: true }).waitFor()
  const back = async (state: PlaceName) => {
    await app.pressBack()
    await shows(state)
  }
  await app.screen('landingPage').getByText('Sales Floor Tool').click()
  await shows('main-sales-floor-tool')
  await app.scan(BARCODES[0]!)
  await shows('item-lookup')
  await back('main-sales-floor-tool')
  await back('landingPage')
  await app.choose('Sales Floor Tool', 'Counts')
  await shows('sales-floor-tool.activities-dept-list')
  await back('landingPage')
  await app.choose('Settings')
  await app.screen('settings').getByText('Languages').click()
  await shows('languages')
  await back('settings')
  await back('landingPage')
}

/** Runs in the page. Waits until the app is idle, so that it accepts the next scan. */
async function untilIdle() {
  const idle = () => new Promise((resolve) => requestIdleCallback(resolve))
  do await idle()
  while (document.querySelector('.waiting'))
}

/** Runs in the page. Measures the time from the scan until the request is sent. */
function timeScan(barcode: string) {
  return new Promise<number>((resolve) => {
    const { fetch } = window
    const start = performance.now()
    window.fetch = (...request) => {
      resolve(performance.now() - start)
      window.fetch = fetch
      return fetch(...request)
    }
    window.scanner!.scanReceived(barcode, 'LABEL-TYPE-UPCA')
  })
}

/**
 * Runs in the page. Folds the open card, then measures the time from the tap that unfolds it until its rows are
 * painted.
 */
async function timeUnfolding() {
  const page = document.querySelector('[data-state="activities-dept-item-list"]')!
  const card = page.querySelector<HTMLElement>('[aria-expanded]')!
  const hasRows = () => !!page.querySelector('.list > button:not([aria-expanded])')
  const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  card.click()
  while (hasRows()) await painted()
  const start = performance.now()
  card.click()
  while (!hasRows()) await painted()
  return performance.now() - start
}
