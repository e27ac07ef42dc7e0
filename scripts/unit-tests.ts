import { afterAll, vi } from 'vitest'

/**
 * What a tested part of the app has put off, such as the usage log's record, must not run when its tests are
 * over: their page is gone by then.
 */
const timers: NodeJS.Timeout[] = []
const { setTimeout } = globalThis

globalThis.setTimeout = Object.assign((...values: Parameters<typeof setTimeout>) => {
  const timer = setTimeout(...values)
  timers.push(timer)
  return timer
}, setTimeout)

afterAll(() => timers.forEach((timer) => clearTimeout(timer)))

/** A busy machine is no fault of the app, and an idle one need not wait for the next look. */
const { waitFor } = vi
vi.waitFor = (callback, options) =>
  waitFor(callback, {
    timeout: 10_000,
    interval: 5,
    ...(typeof options === 'number' ? { timeout: options } : options),
  })
