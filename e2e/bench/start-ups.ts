/*
 * Compares the processor work of the app's start with that of an empty page, and adds up the
 * compressed size of what the app loads until then. The work is measured on pages opened without
 * Playwright's page handling, the size on an ordinary slowed page, where responses can be
 * observed.
 */
import { gzipSync } from 'node:zlib'
import type { Browser } from '@playwright/test'
import { workUntil } from './quiet-page'
import { slowPage } from './slow-page'

const TIMES = 25

/** Measures the work until the landing page can be used, beside that of an empty page. */
export async function measureStartUps(browser: Browser, app: string, empty: string) {
  const works = { app: [] as number[], empty: [] as number[] }
  // The two pages take turns, so a change in the machine's load affects both.
  for (let time = 0; time < TIMES; time++) {
    works.app.push(await workUntil(browser, app, isStarted))
    works.empty.push(await workUntil(browser, empty, () => !!document.querySelector('h1')))
  }
  return { app: median(works.app), empty: median(works.empty), bytes: await bytesUntilLanding(browser, app) }
}

export function median(values: number[]) {
  // Sorts a copy, as sort would reorder the caller's array. Of 25 values it takes index 12, the
  // middle one; of an even number, the upper of the middle two.
  return [...values].sort((one, other) => one - other)[values.length >> 1]!
}

async function bytesUntilLanding(browser: Browser, address: string) {
  const { page, close } = await slowPage(browser)
  const files = new Map<string, Promise<Buffer>>()
  page.on('response', (response) => {
    // Keyed by path, so a file that is loaded twice counts once.
    const path = response.url().replace(address, '')
    if (!/^(relay|simulator|data:)/.test(path)) files.set(path, response.body())
  })
  await page.goto(address)
  await page.waitForFunction(isStarted)
  const sizes = await Promise.all([...files.values()].map(async (body) => gzipSync(await body).length))
  await close()
  return sizes.reduce((sum, size) => sum + size, 0)
}

/** Runs in the page. */
const isStarted = () => window.appCache?.().get('started') === true
