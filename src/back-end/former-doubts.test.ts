/*
 * Plays through what becomes of a change whose answer is clear, lost, cancelled or late. `bin`
 * supplies simulated books: `put` sends a change through `make`, and `cameAbout` reads the books
 * to tell whether it came about. The tests then ask `settle` what is still in doubt. Time is
 * simulated, so the repeated checks run without real waiting. Doubts are kept by name, country and
 * site, so a test with a name of its own doesn't meet the doubts of another.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { changesInDoubt } from './former-doubts'

/**
 * No answer came: `make` asks the books before it reports anything.
 */
const lost = { status: -1 }
/**
 * Given up by the associate: `make` passes it on at once, without a check, and the doubt stays.
 */
const cancelled = { status: -1, aborted: true }
/**
 * A clear "no" from the back end, which ends the doubt.
 */
const refused = { errorCode: '400' }

const store = { siteId: 1234, countryCode: 'US', token: 'a' }

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  user.updateUser({ ...store, userId: 'mlopez7' })
})
afterEach(() => void vi.useRealTimers())

/** What a bin holds, by the books. */
function bin(more: { outlivesTheApp?: boolean; name?: string } = {}) {
  const books = { held: 0, canTell: true }
  const binned = changesInDoubt<{ about: string; before: number }>({
    name: 'binned',
    ...more,
    // Before 0 and now 24 means that it came about. Books that can't tell reject instead of saying
    // `false`, which would count as "not made".
    cameAbout: async ({ before }) => (books.canTell ? books.held > before : Promise.reject(lost)),
  })
  // `put()` adds 24, `put(lost)` adds nothing, and `put(lost, true)` adds 24 though its answer is
  // lost.
  const put = (failure?: unknown, isMade = !failure) => {
    const sent = { about: '123', before: books.held }
    return binned.make(sent, async () => {
      if (isMade) books.held += 24
      if (failure) throw failure
      return 'done'
    })
  }
  return { books, binned, put }
}

test('a clear answer ends the doubt', async () => {
  const { binned, put } = bin()
  expect(await put()).toBe('done')
  await expect(put(refused)).rejects.toBe(refused)
  expect(await binned.settle('123')).toEqual([])
})

test('without an answer the books tell, once the server has had its time', async () => {
  const { books, binned, put } = bin()
  expect(await put(lost, true)).toBeUndefined()
  // The expectation is attached before the clock moves, so the rejection finds a handler. The
  // books say no at 0, 1000, 2000, 3000 and 4000 ms, and then the time is up.
  const failed = expect(put(lost)).rejects.toMatchObject({ errorCode: 'NOT_MADE' })
  await vi.runAllTimersAsync()
  await failed
  // Made a moment later than it was given up.
  const late = put(lost)
  // The check at 0 ms says no. The books change at 500 ms, so the one at 1000 ms finds 48 > 24.
  await vi.advanceTimersByTimeAsync(500)
  books.held += 24
  await vi.runAllTimersAsync()
  expect(await late).toBeUndefined()
  expect(await binned.settle('123')).toEqual([])
  // Given up between two checks.
  const checked = expect(put(lost)).rejects.toBe(lost)
  await vi.advanceTimersByTimeAsync(500)
  // Ends the wait between two checks. The outcome stays unknown, so `make` reports the original
  // failure.
  $kvServiceManager.cancelAllRequests()
  await checked
})

test('what nobody can tell stays in doubt, for whoever changes the same next', async () => {
  const { books, binned, put } = bin({ name: 'shared' })
  books.canTell = false
  await expect(put(lost, true)).rejects.toBe(lost)
  await expect(binned.settle('123')).rejects.toBe(lost)
  books.canTell = true
  expect(await binned.settle('456')).toEqual([])
  // Another associate at the same store finds the doubt, as the key holds no user.
  user.updateUser({ ...store, userId: 'rpatel3' })
  expect(await binned.settle('123')).toEqual([{ about: '123', before: 0 }])
  expect(await binned.settle('123')).toEqual([])
})

test('one that is still on its way is waited for, whoever comes meanwhile', async () => {
  const { books, binned } = bin({ name: 'on its way' })
  for (const [failure, unanswered] of [
    [undefined, 0],
    [cancelled, 1],
  ] as const) {
    let end = () => {}
    const sent = { about: '123', before: books.held }
    const answer = new Promise<void>(
      (resolve, reject) => (end = () => (failure ? reject(failure) : resolve())),
    )
    // `make` runs up to its first `await` at once, so the request is already known as under way
    // when `settle` looks.
    const made = binned.make(sent, () => answer).catch(() => {})
    const settled = binned.settle('123')
    await vi.advanceTimersByTimeAsync(500)
    books.held += 24
    end()
    await made
    // An answered change is no longer in doubt by now. The cancelled one is, and the books confirm
    // it: 48 > 24.
    expect(await settled).toHaveLength(unanswered)
  }
})

test('what is known of one change waits until somebody can tell of the others', async () => {
  const told: Record<string, boolean> = { one: true }
  const changes = changesInDoubt<{ about: string[] }>({
    name: 'several',
    cameAbout: async ({ about }) => told[about[0]!] ?? Promise.reject(lost),
  })
  for (const one of ['one', 'other']) {
    const sent = { about: [one, 'all'] }
    await changes.make(sent, () => Promise.reject(cancelled)).catch(() => {})
  }
  // The first change is known to be made, but nothing is removed before all checks have succeeded.
  // Otherwise the next call would return one change instead of two.
  await expect(changes.settle('all')).rejects.toBe(lost)
  told.other = true
  expect(await changes.settle('all')).toHaveLength(2)
})

test('who gives up waits for no check, and the next change does', async () => {
  const { binned, put } = bin({ name: 'given up' })
  await expect(put(cancelled, true)).rejects.toBe(cancelled)
  // Another site has a list of its own, so nothing is found there.
  user.updateUser({ ...store, userId: 'rpatel3', siteId: 77 })
  expect(await binned.settle('123')).toEqual([])
  user.updateUser({ ...store, userId: 'mlopez7' })
  expect(await binned.settle('123')).toHaveLength(1)
  await expect(put(cancelled, true)).rejects.toBe(cancelled)
  binned.forget('123')
  expect(await binned.settle('123')).toEqual([])
})

test('the check can be given up, too, and the doubt stays', async () => {
  const { binned, put } = bin({ name: 'check given up' })
  const given = expect(put(lost)).rejects.toBe(lost)
  await vi.advanceTimersByTimeAsync(500)
  $kvServiceManager.cancelAllRequests()
  await given
  // Unlike `make`, `settle` passes on the cancellation itself. It fails before it removes
  // anything.
  const settled = expect(binned.settle('123')).rejects.toMatchObject({ aborted: true })
  await vi.advanceTimersByTimeAsync(500)
  $kvServiceManager.cancelAllRequests()
  await settled
})

test('a restart loses nothing that must not be lost', async () => {
  const { put } = bin({ name: 'reports', outlivesTheApp: true })
  await expect(put(cancelled, true)).rejects.toBe(cancelled)
  // The modules imported from here on are fresh, as after a restart: what they know of the doubt
  // comes from the device's storage, and the user must be set again.
  vi.resetModules()
  const restarted = await import('./former-doubts')
  const again = await import('@/core/user')
  again.user.updateUser({ ...store, userId: 'mlopez7' })
  const reports = restarted.changesInDoubt({
    name: 'reports',
    cameAbout: async () => true,
    outlivesTheApp: true,
  })
  expect(await reports.settle('123')).toEqual([{ about: '123', before: 0 }])
})
