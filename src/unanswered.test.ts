import { describe, expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { soapReply } from '../simulator/back-end/soap'
import { answer, backEnd, enterStore, reads, tap } from './test-kit'
import { chooseEntry, lookUpOats } from './test-steps'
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

describe.each(['store', 'personal'])(
  'an answer with a success status that names an error, on a %s device',
  (device) => {
    const error = { code: '500', description: 'The store is closed' }
    const refuse = (operation: string) => {
      const reply = { [`${operation}Response`]: { error } }
      backEnd.spoilNext(device === 'store' ? soapReply(reply) : { body: JSON.stringify(reply) }, operation)
    }

    test.each([
      ['createPick', () => chooseEntry('Create Pick').then(() => answer('OK')), 'trying to create the pick'],
      ['workUserPick', () => tap('001/001/001').then(() => answer('PICK')), 'trying to work the pick'],
    ])('is a refusal: %s', async (operation, send, said) => {
      await enterStore({ device })
      await lookUpOats()
      refuse(operation)
      await send()
      await reads(said)
    })
  },
)
