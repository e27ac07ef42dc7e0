import { expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { backEnd, enterStore, reads, tap } from './test-kit'
import type { Unanswered } from './unanswered/unanswered'

/**
 * The store makes a change, but its reply is lost. The associate reads that the change may have been recorded, and
 * what to do, and can go on. The change must be neither lost nor made twice. Each file in the folder `unanswered`
 * holds some of the cases.
 */
const areas = import.meta.glob<Unanswered[]>('./unanswered/*.ts', { eager: true, import: 'default' })
const changes = Object.values(areas).flatMap((rows) => rows ?? [])

test.each(changes)('$job', async ({ store, before, send, screen, operation, ...change }) => {
  await enterStore(store)
  before?.()
  backEnd.spoilNext(change.isAwaited ? 'unheard' : 'unanswered', operation)
  await send()
  const sent = () => backEnd.requests.filter(({ url }) => url.endsWith(operation)).length
  await vi.waitFor(() => expect(sent()).toBe(1))
  if (!change.isAwaited) {
    expect(screens.front!.state).toBe(screen)
    await tap('Cancel', document.querySelector('.waiting')!)
    await reads('this may have been recorded')
  }
  if (change.hint) await reads(change.hint)
  change.colleague?.()
  await change.goOn?.()
  await reads(change.reads)
  await vi.waitFor(async () => expect(await change.has()).toEqual(change.is))
  expect(sent()).toBe(1)
})
