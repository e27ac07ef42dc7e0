/*
 * Checks how `useAnswer` and `answerTo` treat replies that come late, out of order or after the
 * screen was left. The questions to the back end are kept in `asked`, where a test settles them by
 * hand and so decides the order of replies and visits. The `languages` screen owns the tested
 * answer; `settings` and `about` are there to end it or to cover it.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import { routerHelper } from '@/core/screens/router-helper'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { answerTo, useAnswer, type Answer } from './ask-back-end'

/** The questions to the back end, each with the functions that answer it. */
let asked: { about: string; answer: (answer: string) => void; fail: (failure: object) => void }[]
let bins: Answer<[string], string>
/** How often the question was asked that the screen repeats on every visit. */
let visits: number

beforeAll(() => {
  const controller = (screen: Screen) => {
    bins = useAnswer(screen, {
      ask: (about: string) =>
        new Promise<string>((answer, fail) => {
          // A promise runs this at once, so the index in `asked` is the order in which the
          // questions were sent.
          asked.push({ about, answer, fail })
        }),
      whenFailed: 'errBinList',
    })
    const ofVisit = useAnswer(screen, {
      ask() {
        visits++
        // Never settles, so leaving the screen always interrupts this question.
        return new Promise(() => {})
      },
    })
    screen.onEntered(ofVisit.ask)
  }
  routerHelper.configureStates([
    { state: 'languages', config: { url: '/languages', page: {}, controller } },
    { state: 'settings', config: { url: '/settings', home: true, page: {}, controller: () => {} } },
    { state: 'about', config: { url: '/about', page: {}, controller: () => {} } },
  ])
})

beforeEach(async () => {
  asked = []
  visits = 0
  // Emptied in place, because the array is shared with the toastr module.
  toasts.length = 0
  // Going to `settings`, the home screen, ends the old `languages` screen, so each test gets a new
  // controller and a new `bins`.
  await go('settings')
  await go('languages')
})

async function go(state: PlaceName) {
  await screens.go(state)
  await nextTick()
}

const shown = () => [bins.answer, bins.isAsking, bins.hasFailed]

test('only the answer to the newest question is shown', async () => {
  const answers = []
  for (const about of ['1', '2', '3']) {
    answers.push(bins.ask(about))
    await nextTick()
  }
  asked[0]!.fail({})
  asked[2]!.answer('three')
  // Comes after the newest answer and must not replace it.
  asked[1]!.answer('two')
  expect(await Promise.all(answers)).toEqual([undefined, undefined, 'three'])
  expect(shown()).toEqual(['three', false, false])
  expect(toasts).toHaveLength(0)
})

test('a read that was cancelled because its screen was left is not reported on the next screen', async () => {
  const whenFailed = vi.fn()
  const ask = () => new Promise<string>((_, fail) => asked.push({ about: '', answer: () => {}, fail }))
  const given = answerTo(ask(), whenFailed)
  asked[0]!.fail({ aborted: true })
  await given
  // While the screen is open, a function is told even of a cancelled read.
  expect(whenFailed).toHaveBeenCalledTimes(1)
  const left = answerTo(ask(), whenFailed)
  await go('about')
  asked[1]!.fail({ aborted: true })
  expect(await left).toBeUndefined()
  expect(whenFailed).toHaveBeenCalledTimes(1)
})

test('an answer stays while the same question is asked again, but not while another one is asked', async () => {
  const ask = async (about: string) => {
    void bins.ask(about)
    await nextTick()
  }
  await ask('1')
  asked[0]!.answer('one')
  await vi.waitFor(() => expect(shown()).toEqual(['one', false, false]))
  await ask('1')
  expect(shown()).toEqual(['one', true, false])
  asked[1]!.fail({})
  await vi.waitFor(() => expect(shown()).toEqual(['one', false, true]))
  expect(toasts).toHaveLength(1)
  // The toast shows `errBinList`. The text for the page falls back to `errLoading`, as `useAnswer`
  // got no `whyFailed`.
  expect(bins.whyFailed).toBe('This could not be loaded')
  await ask('2')
  expect(shown()).toEqual([undefined, true, false])
  asked[2]!.fail({ aborted: true })
  await vi.waitFor(() => expect(shown()).toEqual([undefined, false, true]))
  expect(toasts).toHaveLength(1)
  // An associate who cancels sees no error, but can try again.
  expect(bins.whyFailed).toBeUndefined()
  bins.askAgain()
  await nextTick()
  expect(asked[3]!.about).toBe('2')
})

test('a question without an answer is asked once more when the associate comes back to the screen', async () => {
  const leave = async () => {
    await go('about')
    // Settles the interrupted question after its screen was left. That shows no failure, since the
    // question is asked again on return.
    asked[asked.length - 1]!.fail({ aborted: true })
    await vi.waitFor(() => expect(shown()).toEqual([undefined, false, false]))
  }
  void bins.ask('1')
  await nextTick()
  await leave()
  await screens.back()
  await vi.waitFor(() => expect(asked.map(({ about }) => about)).toEqual(['1', '1']))

  await leave()
  // A covered screen does not ask anything.
  void bins.ask('2')
  await nextTick()
  expect(asked).toHaveLength(2)
  await screens.back()
  // The unsent 2 has replaced 1 as the newest question, so only 2 is still owed.
  await vi.waitFor(() => expect(asked.map(({ about }) => about)).toEqual(['1', '1', '2']))
  expect(toasts).toHaveLength(0)
  // A question that the screen asks on every visit is not asked twice.
  expect(visits).toBe(3)
})

test('a screen that has ended asks nothing more', async () => {
  void bins.ask('1')
  await go('settings')
  // The end of the screen has dropped the newest question, so there is nothing to repeat.
  bins.askAgain()
  await nextTick()
  expect(asked).toHaveLength(1)
})
