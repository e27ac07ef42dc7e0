import type { Browser } from '@playwright/test'

const MOST_LOOKS = 600

/**
 * Returns how many milliseconds the page keeps the processor busy until it is ready. Playwright observes every page
 * that it opens, and that costs time. So this page is opened without Playwright, and is asked as little as possible.
 */
export async function workUntil(browser: Browser, address: string, isReady: () => boolean) {
  const driver = await browser.newBrowserCDPSession()
  const context = await driver.send('Target.createBrowserContext')
  const size = { width: 360, height: 640 }
  const target = await driver.send('Target.createTarget', { url: 'about:blank', ...size, ...context })
  const { sessionId } = await driver.send('Target.attachToTarget', target)

  /** Sends a command. Only one may run at a time, because the next message is taken as its answer. */
  const ask = <Answer>(method: string, params: object) =>
    new Promise<Answer>((resolve) => {
      driver.once('Target.receivedMessageFromTarget', ({ message }) => resolve(JSON.parse(message).result))
      const question = { sessionId, message: JSON.stringify({ id: 1, method, params }) }
      void driver.send('Target.sendMessageToTarget', question)
    })
  const look = () =>
    ask<{ result: { value?: boolean } }>('Runtime.evaluate', { expression: `(${isReady})()` })

  await ask('Performance.enable', { timeDomain: 'threadTicks' })
  await ask('Page.navigate', { url: address })
  for (let looks = 1; !(await look()).result.value; looks++) {
    if (looks === MOST_LOOKS) throw new Error(`${address} does not get ready`)
    await new Promise((resolve) => setTimeout(resolve, 50))
  }
  const { metrics } = await ask<{ metrics: { name: string; value: number }[] }>('Performance.getMetrics', {})
  await driver.send('Target.disposeBrowserContext', context)
  await driver.detach()

  const spentOn = (what: string) => metrics.find(({ name }) => name === what)!.value * 1000
  return spentOn('TaskDuration') - spentOn('DevToolsCommandDuration')
}
