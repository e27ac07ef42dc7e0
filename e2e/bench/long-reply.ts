import type { Browser } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { slowPage } from './slow-page'
import { median } from './start-ups'

const TIMES = 9

/** Measures how long the app takes to parse a reply, beside JSON.parse of the same records. */
export async function measureReading(browser: Browser, reply: string) {
  const { page, close } = await slowPage(browser)
  await page.addScriptTag({ content: await packaged('e2e/bench/reading.ts') })
  const times = await page.evaluate(timeReading, [reply, TIMES] as const)
  await close()
  return { read: median(times.read), parse: median(times.parse) }
}

/** Builds a module into a script with a global `bench`. */
async function packaged(entry: string) {
  const lib = { entry, name: 'bench', formats: ['iife' as const] }
  const output = await build({ configFile: false, logLevel: 'error', build: { write: false, lib } })
  return (output as Rolldown.RolldownOutput[])[0]!.output[0].code
}

/** Runs in the page. A single JSON.parse is too short to be measured, so twenty are timed together. */
function timeReading([reply, times]: readonly [string, number]) {
  const { read } = (window as unknown as { bench: typeof import('./reading') }).bench
  const json = JSON.stringify(read(reply))
  const timed = (repeats: number, run: () => void) => {
    const start = performance.now()
    for (let repeat = 0; repeat < repeats; repeat++) run()
    return (performance.now() - start) / repeats
  }
  const samples = Array.from({ length: times }, () => ({
    read: timed(1, () => read(reply)),
    parse: timed(20, () => JSON.parse(json)),
  }))
  return { read: samples.map(({ read }) => read), parse: samples.map(({ parse }) => parse) }
}
