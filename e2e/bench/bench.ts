/*
 * Builds the app and an almost empty page into a temporary folder, serves both, and runs the
 * measurements one after the other against them. Some goals are fixed, others are multiples of a
 * figure measured in the same run, so that they scale with the machine. Most measurements share
 * one browser, but those of memory start their own. A missed goal is only printed and doesn't stop
 * the run.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { build, preview } from 'vite'
import { measureReading } from './long-reply'
import { measureStartUps } from './start-ups'
import {
  changeScreensTenTimes,
  lookUpTenTimes,
  measureList,
  measureMemory,
  measureScans,
} from './working-day'

/** Measures the packaged app, and prints each figure beside its goal. */
export async function bench() {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const app = await serve(join(folder, 'app'), {})
  const empty = await serve(join(folder, 'empty'), { root: 'e2e/bench', publicDir: false })
  const executablePath = process.env.CHROMIUM_PATH
  // Without the variable the path is undefined, and Playwright starts its own browser.
  const browser = await chromium.launch({ executablePath })
  try {
    const start = await measureStartUps(browser, app.address, empty.address)
    print(
      'work from start-up to landing page',
      start.app,
      'ms',
      start.empty * 3,
      `3 × ${show(start.empty)} of an empty page`,
    )
    print('scan received to request sent', await measureScans(browser, app.address), 'ms', 16)
    const { shown, reply } = await measureList(browser, app.address)
    print('1,000 rows: first rows shown', shown, 'ms', 150)
    // Reads the reply that the list measurement received, so that one has to run first.
    const { read, parse } = await measureReading(browser, reply)
    print(
      'a reply of 1,000 items read',
      read,
      'ms',
      parse * 40,
      `40 × ${show(parse)} for JSON.parse of the same`,
    )
    for (const [work, doTenTimes] of [
      ['changes of screen', changeScreensTenTimes],
      ['look-ups in a row', lookUpTenTimes],
    ] as const) {
      const { early, late } = await measureMemory(executablePath, app.address, doTenTimes)
      const meaning = `1.05 × ${show(early)} after the first 20`
      print(`memory after 200 ${work}`, late, 'MB', early * 1.05, meaning)
    }
    print('bytes (gzip) before the landing page', start.bytes / 1000, 'kB', 200)
  } finally {
    // This also runs when a measurement fails. The folder is removed last, because the servers
    // deliver their files from it.
    await browser.close()
    await app.close()
    await empty.close()
    rmSync(folder, { recursive: true })
  }
}

/** Builds a page into a folder and serves it. */
async function serve(outDir: string, page: { root?: string; publicDir?: false }) {
  // Building and serving share this configuration, so the server finds what was just built.
  const config = { ...page, configFile: 'vite.config.ts', build: { outDir } }
  await build({ ...config, logLevel: 'error' })
  // Port 0 lets the system choose a free port, so the two servers can't collide. The real address
  // is known only afterwards.
  const server = await preview({ ...config, preview: { host: '127.0.0.1', port: 0 } })
  return { address: server.resolvedUrls!.local[0]!, close: () => server.close() }
}

function print(figure: string, value: number, unit: string, goal: number, meaning = '') {
  const measured = `${show(value)} ${unit}`.padStart(10)
  // Compares the exact value, not the rounded one: 150.4 ms is printed as 150 ms, yet misses a
  // goal of 150.
  const verdict = value <= goal ? 'good' : 'MISSED'
  console.log(`${figure.padEnd(38)}${measured}   at most ${show(goal)} ${unit}: ${verdict}   ${meaning}`)
}

const show = (value: number) => value.toFixed(value < 20 ? 1 : 0)
