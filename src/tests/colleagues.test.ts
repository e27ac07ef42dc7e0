import { expect, test, vi } from 'vitest'
import { enterStore, reads } from './test-kit'
import type { Colleagues } from './colleagues/colleagues'

/**
 * Two associates work on the same thing at the same time. Neither may undo, hide or confirm the other's change
 * without having seen it. Each file in the folder `colleagues` holds some of the cases.
 */
const areas = import.meta.glob<Colleagues[]>('./colleagues/*.ts', { eager: true, import: 'default' })
const jobs = Object.values(areas).flatMap((rows) => rows ?? [])

test.each(jobs)('$job', async ({ store, before, prepare, colleague, send, goOn, ...outcome }) => {
  await enterStore(store)
  before?.()
  await prepare()
  colleague()
  await send()
  await reads(outcome.reads)
  await goOn?.()
  await vi.waitFor(async () => expect(await outcome.has()).toEqual(outcome.is))
})
