#!/usr/bin/env node
/** Takes the picture for the README: the bench with an item on the screen. */
import { join } from 'node:path'
import { installChromium, installPackages, root } from './install.mjs'

// This must come before the imports below, which load installed packages. Static imports would be
// resolved before any line here runs.
installPackages()
const { createServer } = await import('vite')
const { chromium } = await import('@playwright/test')
process.chdir(root)

/**
 * Port 0 lets the system choose a free one, so the address is read from the server afterwards.
 */
const server = await createServer({ server: { port: 0 } })
await server.listen()
const browser = await chromium.launch({ executablePath: installChromium() })
const page = await browser.newPage({ viewport: { width: 1180, height: 750 } })

await page.goto(`${server.resolvedUrls.local[0]}simulator/`)
const app = page.frameLocator('.device iframe')
await app.getByRole('button', { name: 'Sales Floor Tool' }).click()
await app.getByText('Or Select a Task').waitFor()
await page.locator('#samples button').first().click()
await app.getByText('Replenishment').waitFor()
// The bench's panels fill separately from the app, so the picture waits for both of them too.
await page.locator('#screen', { hasText: 'item-lookup' }).waitFor()
await page.locator('summary', { hasText: 'getOruItemInfoForUpc' }).waitFor()
await page.screenshot({ path: join(root, 'simulator/bench/picture.png'), animations: 'disabled' })

await browser.close()
await server.close()
