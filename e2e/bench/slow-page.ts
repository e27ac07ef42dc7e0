import type { Browser } from '@playwright/test'

/** The store scanner is a small, old machine. */
const SLOWED = 6

/** A page of handheld size on a slowed processor, with the work that it has been. */
export async function slowPage(browser: Browser) {
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } })
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  await tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
  await tools.send('Performance.enable', { timeDomain: 'threadTicks' })

  return {
    page,
    /** Milliseconds that the page has kept the processor busy, without what this measurement asked of it. */
    async work() {
      const { metrics } = await tools.send('Performance.getMetrics')
      const spentOn = (what: string) => metrics.find(({ name }) => name === what)!.value * 1000
      return spentOn('TaskDuration') - spentOn('DevToolsCommandDuration')
    },
    close: () => context.close(),
  }
}
