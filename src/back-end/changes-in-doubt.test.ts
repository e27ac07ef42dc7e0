/*
 * Checks how doubts about changes arise and end, against a small stock in memory that plays the
 * back end. The tests send changes whose requests succeed, are refused, get lost or are cancelled,
 * and then mostly call `settle` to see what is still in doubt. They share one `binned`, so stock,
 * storage and user are reset before each test. The clock is fake: waits end and doubts age only
 * when a test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fromDevice } from '@/core/app-cache'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { changesInDoubt, type Change } from './changes-in-doubt'

const lost = { status: -1 }
const cancelled = { status: -1, aborted: true }
const refused = { errorCode: '400' }
const maria = { siteId: 1234, countryCode: 'US', token: 'a', userId: 'mlopez7' }

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  fromDevice.clear()
  void user.updateUser(maria)
})
afterEach(() => void vi.useRealTimers())

/** The quantities in the bin, as the back end knows them. */
const books = { oats: 4, rice: 0, failure: undefined as object | undefined }
beforeEach(() => void Object.assign(books, { oats: 4, rice: 0, failure: undefined }))

const binned = changesInDoubt({
  name: 'binned',
  now: async ({ about }) => (books.failure ? Promise.reject(books.failure) : books[about as 'oats']),
})

/**
 * Reads the books at the moment of the call, so it must run before they change. With 4 oats,
 * `before` is 4 and `after` is 16.
 */
const twelve = (about: 'oats' | 'rice'): Change => {
  const before = books[about]
  return { about, name: `12 ${about}`, before, after: before + 12 }
}

/** Sends changes. `isMade` says whether the store carries them out before the request fails. */
const put = (changes: Change | Change[], failure?: unknown, isMade = !failure) =>
  binned.make(changes, async () => {
    for (const { about, after } of isMade ? [changes].flat() : []) books[about as 'oats'] = Number(after)
    if (failure) throw failure
    return 'done'
  })

/** Sends changes and cancels the wait, so that nothing has checked their outcome yet. */
const giveUp = (changes: Change | Change[], isMade: boolean) =>
  expect(put(changes, cancelled, isMade)).rejects.toBe(cancelled)

test('a clear answer leaves no doubt, and ends an earlier doubt about the same thing', async () => {
  await giveUp(twelve('oats'), false)
  expect(await put(twelve('oats'))).toBe('done')
  await expect(put(twelve('oats'), refused)).rejects.toBe(refused)
  expect(await binned.settle('oats')).toEqual([])
})

test('if the answer is lost, the books show that the change was made, also a moment later', async () => {
  expect(await put(twelve('oats'), lost, true)).toBeUndefined()
  // The first look still finds 16, the state before this change. The books reach 28 after half a
  // second, so the second look, after one second, finds the change made.
  const late = put(twelve('oats'), lost)
  await vi.advanceTimersByTimeAsync(500)
  books.oats += 12
  await vi.runAllTimersAsync()
  expect(await late).toBeUndefined()
  expect(await binned.settle('oats')).toEqual([])
})

test('a change that the books lack counts as not made only once it can’t arrive late', async () => {
  const sent = twelve('oats')
  const failed = expect(put(sent, lost)).rejects.toBe(lost)
  // The four looks end after three seconds, so the request has failed by then. The doubt is now 20
  // seconds old, and 4 oats still can't rule out a late arrival.
  await vi.advanceTimersByTimeAsync(20_000)
  await failed
  await expect(binned.settle('oats')).rejects.toEqual({ unsettled: sent })
  // The doubt is now 40,001 ms old. Only an age above `ARRIVES_WITHIN_MS` turns an unchanged
  // quantity into the verdict that the change was not made.
  await vi.advanceTimersByTimeAsync(20_001)
  expect(await binned.settle('oats')).toEqual([])
})

test('the app doesn’t wait if reading the books again can’t help', async () => {
  // The fake clock never advances here, so any wait would time out the test.
  await expect(put({ ...twelve('oats'), after: undefined }, lost)).rejects.toBe(lost)
  // Expects 0 before and 12 after. The books then say 5, which is neither, so the first look ends
  // the check.
  const sent = twelve('rice')
  books.rice += 5
  await expect(put(sent, lost)).rejects.toBe(lost)
})

test('if a colleague changed the same thing, the change stays in doubt and comes with the new quantity', async () => {
  const sent = twelve('oats')
  await giveUp(sent, true)
  books.oats -= 6
  await vi.advanceTimersByTimeAsync(60_000)
  // The books went from 4 to 16 and then to 10. No age of the doubt can explain 10, so waiting a
  // minute doesn't settle it.
  await expect(binned.settle('oats')).rejects.toEqual({ unsettled: sent, now: 10 })
  binned.forget('oats')
  expect(await binned.settle('oats')).toEqual([])
})

test('a doubt about one item stays when another item’s doubt ends', async () => {
  const [oats, rice] = [twelve('oats'), twelve('rice')]
  await giveUp([oats, rice], true)
  expect(await binned.settle('oats')).toEqual([oats])
  books.failure = lost
  // A failed reading leaves rice in doubt. Oats are not reported, because the call above has
  // already settled them.
  await expect(binned.settle('rice', 'oats')).rejects.toEqual({ unsettled: rice })
  books.failure = { status: -1, unsent: 'offline' }
  await expect(binned.settle('rice', 'oats')).rejects.toEqual({ unsettled: rice, unsent: 'offline' })
  books.failure = undefined
  expect(await binned.settle('rice', 'oats')).toEqual([rice])
})

test('changes of one request that are all in doubt are reported together', async () => {
  const [oats, rice] = [twelve('oats'), twelve('rice')]
  await giveUp([oats, rice], false)
  // Oats come first although rice is asked for first: the order is that in which the doubts were
  // stored.
  await expect(binned.settle('rice', 'oats')).rejects.toEqual({ unsettled: oats, others: [rice] })
  books.oats += 5
  // Oats are now unclear for a reason of their own, so rice is no longer listed with them.
  await expect(binned.settle('rice', 'oats')).rejects.toEqual({ unsettled: oats, now: 9 })
})

test('the check waits for a change that is still being sent, and can be cancelled', async () => {
  let answer = () => {}
  // `make` calls the sender before its first wait, so `answer` is already the real resolver when
  // the next line runs.
  const made = binned.make(twelve('oats'), () => new Promise<void>((resolve) => (answer = resolve)))
  const settled = binned.settle('oats')
  const abandoned = expect(binned.settle('oats')).rejects.toMatchObject({ aborted: true })
  $kvServiceManager.cancelAllRequests()
  await abandoned
  await expect(settled).rejects.toMatchObject({ aborted: true })
  // Must start before `answer()`, so that it finds the request still under way and waits for it.
  const next = binned.settle('oats')
  answer()
  await made
  expect(await next).toEqual([])
})

test('a doubt belongs to its store, survives a restart, and is forgotten after a day', async () => {
  const sent = twelve('oats')
  await giveUp(sent, true)
  void user.updateUser({ ...maria, siteId: 77 })
  expect(binned.all()).toEqual([])
  void user.updateUser({ ...maria, userId: 'rpatel3' })
  // Simulates a restart of the app.
  fromDevice.clear()
  // The doubt must come from `localStorage` here, since the copy in memory is gone. Another
  // associate at the same store can settle it.
  expect(await binned.settle('oats')).toEqual([sent])
  expect(localStorage.getItem('ORU_Mobile.changesInDoubt/binned/US/1234')).toBe('[]')

  await giveUp(sent, true)
  await vi.advanceTimersByTimeAsync(25 * 60 * 60 * 1000)
  // The books hold 16, so the change would count as made if its doubt had not expired after 24
  // hours.
  expect(await binned.settle('oats')).toEqual([])
})

test('only the store that got the change is asked about it, also if the associate changes stores meanwhile', async () => {
  const sent = twelve('oats')
  const now = vi.fn(async () => 16)
  const elsewhere = changesInDoubt({ name: 'elsewhere', now })
  const failed = expect(
    elsewhere.make(sent, async () => {
      // The store changes after the doubt was recorded for store 1234 but before the failure is
      // handled, so `now` must not be called at store 77.
      void user.updateUser({ ...maria, siteId: 77 })
      throw lost
    }),
  ).rejects.toBe(lost)
  await vi.runAllTimersAsync()
  await failed
  expect(now).not.toHaveBeenCalled()
  void user.updateUser(maria)
  expect(await elsewhere.settle('oats')).toEqual([sent])
})
