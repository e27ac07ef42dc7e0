import { afterAll } from 'vitest'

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
