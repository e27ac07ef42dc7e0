/*
 * Runs changes that resolve, or reject with hand-made failures, and checks what the associate
 * reads and what `succeeds` and `settled` resolve to. A failure's fields decide the path: a
 * refusal or a missing connection gets its own message, a cancelled change that was not sent gets
 * none, and a lost answer gets a warning with a hint. The last test keeps its doubts in a local
 * list, which `settled` works through question by question.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Change, Unsettled } from '@/back-end/changes-in-doubt'
import { waits } from '@/core/overlays/layers'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import { answer, reads, show, tap, told } from '@/tests/test-kit'
import { asked, giveUp, repeatable, seenAt, settled, succeeds } from './changes'
import { inPopup } from './telling'

beforeEach(() => show({ render: () => null }))

const refused = { errorCode: '400' }
const lost = { status: -1 }
const offline = { status: -1, unsent: 'offline' }
const givenUp = { status: -1, aborted: true, unsent: true }

test.each([
  ['made', undefined, undefined],
  ['refused', refused, 'An error occurred while making the updates'],
  ['without a connection', offline, 'No connection'],
  ['given up before it was sent', givenUp, undefined],
])('the associate reads how a change ended: %s', async (_, failure, said) => {
  // Left over from an earlier try. `succeeds` clears it before the change starts, so the rows that
  // expect undefined also prove that the old message is gone.
  $kvToastr.error('The last try failed')
  const change = async () => {
    if (failure) throw failure
  }
  expect(await succeeds(repeatable('Oats'), change, 'errUpdates')).toBe(!failure)
  expect(toasts.find(({ isFading }) => !isFading)?.message).toBe(said)
})

test('a popup, too, says that there is no connection', async () => {
  void succeeds(repeatable('Oats'), () => Promise.reject(offline), inPopup('errUpdates'))
  await reads('No connection')
  await answer('OK')
})

test('if a change has no answer, the associate reads what to do', async () => {
  const again = vi.fn()
  for (const [words, hint] of [
    [seenAt('12 Oats into 001/001/002', '001/001/002'), 'Check before you do it again: 001/001/002'],
    [asked('12 Oats'), 'You will be asked before it is sent again.'],
    [repeatable('12 Oats', again), 'It does no harm to do it again.'],
  ] as const) {
    expect(await succeeds(words, () => Promise.reject(lost), 'errUpdates')).toBe(false)
    expect(told()).toBe(`${words.name}: this may have been recorded. ${hint}`)
  }
  // `repeatable` has to come last in the list above: only its words carry `again`, and the next
  // change would clear its warning together with the button.
  await tap('Try Again')
  expect(again).toHaveBeenCalledOnce()
})

test('a change that gives up before it is sent ends without a further message', async () => {
  $kvToastr.success('A colleague was quicker')
  // `async` turns the throw of `giveUp` into a rejection. `succeeds` calls the change outside its
  // `try`, so a direct throw would make `succeeds` itself reject.
  expect(await succeeds(repeatable('Oats'), async () => giveUp(), 'errUpdates')).toBe(false)
  expect(told()).toBe('A colleague was quicker')
})

test('a quiet change does not cover the screen', async () => {
  for (const isQuiet of [true, false]) {
    // The promise below sets `end` as soon as `succeeds` calls the change, so the wait can be
    // counted while the change is still running.
    let end = () => {}
    const outcome = succeeds(
      repeatable('Oats'),
      () => new Promise<void>((resolve) => (end = resolve)),
      'errUpdates',
      {
        isQuiet,
      },
    )
    expect(waits).toHaveLength(isQuiet ? 0 : 1)
    end()
    await outcome
  }
})

test('if the back end can’t tell whether a change was made, the associate decides', async () => {
  const [oats, rice] = ['oats', 'rice'].map((about): Change => ({
    about,
    name: `12 ${about}`,
    before: 4,
    after: 16,
  }))
  let unsettled: Unsettled[] = []
  const changes = {
    // Throws one doubt at a time. After an answer about oats, `settled` asks for rice alone, so
    // the next doubt comes up. The empty result means that whatever `settled` returns comes from
    // the associate's answers.
    async settle(...about: Change['about'][]) {
      const first = unsettled.find((one) => about.includes(one.unsettled.about))
      if (first) throw first
      return []
    },
    forget: (...about: Change['about'][]) =>
      void (unsettled = unsettled.filter((one) => !about.includes(one.unsettled.about))),
  }
  const settle = async (...answers: string[]) => {
    unsettled = [{ unsettled: oats! }, { unsettled: rice!, now: 9 }]
    const outcome = settled(changes, 'oats', 'rice')
    await reads('nobody can tell right now')
    expect(await answer(answers[0]!)).toBe('12 oats')
    await reads('it was 4 and should be 16 with your change, but it is 9 now')
    expect(await answer(answers[1]!)).toBe('12 rice')
    return outcome
  }
  // One answer covers the doubt and its `others`: the title counts them as (+1), and both changes
  // come back as made.
  unsettled = [{ unsettled: oats!, others: [rice!] }]
  $kvToastr.warning('12 oats: this may have been recorded')
  const both = settled(changes, 'oats', 'rice')
  expect(await answer('It is recorded')).toBe('12 oats (+1)')
  expect(await both).toEqual([oats, rice])
  expect(toasts.every(({ isFading }) => isFading)).toBe(true)
  expect(await settle('It is recorded', 'Record it again')).toEqual([oats])
  expect(await settle('Record it again', 'It is recorded')).toEqual([rice])
  // Changes to be recorded again are forgotten, too; they are only missing from the result.
  expect(unsettled).toEqual([])

  // If the associate leaves one question open, both are asked again, because the first answer had no effect yet.
  unsettled = [{ unsettled: oats! }, { unsettled: rice!, unsent: 'offline' }]
  const open = settled(changes, 'oats', 'rice')
  await answer('It is recorded')
  expect(await open).toBeUndefined()
  expect(told()).toBe('No connection')
  // Being offline ends `settled` before it calls `forget`, so the answer about oats is dropped.
  expect(unsettled).toHaveLength(2)
})
