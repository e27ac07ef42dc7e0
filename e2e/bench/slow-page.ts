import type { Browser } from '@playwright/test'

/** The processor is slowed by this factor, because store scanners are small, old machines. */
const SLOWED = 6

/** Opens a page of handheld size on a slowed processor. */
export async function slowPage(browser: Browser) {
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } })
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  await tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
  return { page, close: () => context.close() }
}
