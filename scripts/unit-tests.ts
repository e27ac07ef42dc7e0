import { afterAll, vi } from 'vitest'

/**
 * Timers that the app has set during the tests, such as the one for the usage log. They are cleared after the tests,
 * because they would run when the page is gone.
 */
const timers: NodeJS.Timeout[] = []
const { setTimeout } = globalThis

globalThis.setTimeout = Object.assign((...values: Parameters<typeof setTimeout>) => {
  const timer = setTimeout(...values)
  timers.push(timer)
  return timer
}, setTimeout)

afterAll(() => timers.forEach((timer) => clearTimeout(timer)))

/** Waits longer than usual, because the machine may be busy, but looks more often, so that tests stay quick. */
const { waitFor } = vi
vi.waitFor = (callback, options) =>
  waitFor(callback, {
    timeout: 10_000,
    interval: 5,
    ...(typeof options === 'number' ? { timeout: options } : options),
  })
