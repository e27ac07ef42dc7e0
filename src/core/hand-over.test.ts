/*
 * Checks what happens to work under way when the device announces another associate. `announce`
 * fires the event while changes, reads, questions or prints still run, and `steps` records who was
 * signed in when each step ended, so its order and names show whether the hand-over waited. User,
 * requests and overlays are shared by all tests, so each one has to leave no work or listener
 * behind.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { fireDocumentEvent } from './device/native'
import { on } from './events'
import { openDialogs, topLayer } from './overlays/layers'
import { $oruLoading } from './overlays/loading'
import { $kvToastr, toasts } from './overlays/toastr'
import { $kvServiceManager, AbortHandle } from './requests-under-way'
import { untilHandedOver, user } from './user'

const maria = { userId: 'mlopez7', siteId: 1234, token: 'a', domain: 'store', countryCode: 'US' }
const ravi = { ...maria, userId: 'rpatel3', token: 'b' }
const tom = { ...maria, userId: 'tnguyen', token: 'c' }

const announce = (newUser: object) => fireDocumentEvent('userChanged', { newUser })
const whoIsIn = () => user.getUser().userid
/** Each finished step, with the associate who was signed in then. */
let steps: string[]
/**
 * The 10 ms leave room for `announce` to come while the step runs. The name is read only after
 * them, so a hand-over that didn't wait would show up as the next associate's name.
 */
const step = async (name: string) => {
  await new Promise((resolve) => setTimeout(resolve, 10))
  steps.push(`${name} by ${whoIsIn()}`)
}
const change = (name: string) => $oruLoading.during(step(name), { isChange: true })

// Signs mlopez7 in again, because each test ends with another associate.
beforeEach(() => {
  steps = []
  void user.updateUser(maria)
})

afterEach(() => vi.useRealTimers())

test('a change finishes all its steps before the next associate is signed in', async () => {
  async function move() {
    await change('taken out')
    // A read between two steps is part of the change.
    await $oruLoading.during(step('looked up'))
    await change('put in')
  }
  const changed = vi.fn(() => steps.push(`taken over by ${whoIsIn()}`))
  const stop = on('USER_CHANGED', changed)
  const goingBack = on('associateLeaves', () => void $oruLoading.quietly(step('given back')))
  // `move` runs up to its first `await` before `announce` is called, so the change is already
  // under way.
  void move()
  announce(ravi)
  announce(tom)
  expect(Object.keys(topLayer()!.props)).toEqual(['title'])
  await vi.waitFor(() => expect(changed).toHaveBeenCalledTimes(2))
  const ended = ['taken out', 'looked up', 'put in', 'given back'].map((name) => `${name} by mlopez7`)
  // rpatel3 never appears: tnguyen was announced while the change still ran. Even so,
  // `USER_CHANGED` is heard twice, both times with tnguyen signed in.
  expect(steps).toEqual([...ended, 'taken over by tnguyen', 'taken over by tnguyen'])
  expect(topLayer()).toBeUndefined()
  stop()
  goingBack()
})

test('a question between two steps closes without an answer, and the second step is not sent', async () => {
  async function ask() {
    await change('taken out')
    if (await $kvAdvPopup.show({ msg: 'More?', rightTap: () => true })) await change('put in')
  }
  // The change as a whole only ends when the question has closed.
  void $oruLoading.during(ask(), { isChange: true })
  // Comes while the first step still runs, so the question is asked only after the hand-over has
  // begun.
  announce(ravi)
  await vi.waitFor(() => expect(whoIsIn()).toBe('rpatel3'))
  expect([steps, openDialogs()]).toEqual([['taken out by mlopez7'], []])
})

test('the next associate does not see the messages for the former one', async () => {
  async function assign() {
    await change('assigned')
    $kvToastr.success('Assigned')
    await $oruLoading.during(step('read again'))
    steps.push(`${toasts.length} messages`)
  }
  void assign()
  announce(ravi)
  await vi.waitFor(() => expect(whoIsIn()).toBe('rpatel3'))
  expect(steps).toEqual(['assigned by mlopez7', 'read again by mlopez7', '0 messages'])
})

test('without a change under way the next associate is signed in at once, and a renewed token never has to wait', async () => {
  void $oruLoading.during(step('read'))
  announce(ravi)
  expect(whoIsIn()).toBe('rpatel3')
  const changing = change('changed')
  announce({ ...ravi, token: 'new' })
  expect(user.getUser().token).toBe('new')
  // Waits for the change, because its late entry would otherwise land in the list of the next
  // test.
  await changing
})

test('a job that continues after its lookup was cancelled ends in the name of the associate who began it', async () => {
  async function markDown() {
    const read = new AbortHandle('screen')
    $kvServiceManager.add(read)
    // Nothing in the test releases the handle, so the job only goes on if the hand-over does it.
    await new Promise<void>((resolve) => read.onRelease(resolve))
    $kvServiceManager.remove(read)
    await change('marked down')
  }
  void markDown()
  announce(ravi)
  await vi.waitFor(() => expect(whoIsIn()).toBe('rpatel3'))
  expect(steps).toEqual(['marked down by mlopez7'])
})

test('changes are cancelled after 15 seconds, and giving back locks after 20', async () => {
  vi.useFakeTimers()
  // The inner promise never settles by itself, so only a cancellation can end the wait.
  const silence = () => $kvServiceManager.orCancelled(new Promise(() => {}))
  const givenUp = (name: string) => (failure: { aborted?: boolean }) =>
    void (failure.aborted && steps.push(`${name} given up by ${whoIsIn()}`))
  async function changeAll() {
    for (const name of ['first', 'second'])
      await $oruLoading.during(silence(), { canCancel: false }).catch(givenUp(name))
  }
  async function giveBack() {
    await step('audit cancelled')
    await step('task unlocked')
    await silence().catch(givenUp('the rest'))
  }
  const stop = on('associateLeaves', () => void $oruLoading.quietly(giveBack()))
  void changeAll()
  announce(ravi)
  await vi.advanceTimersByTimeAsync(14_900)
  expect(steps).toEqual([])
  // At 19.9 s both changes are given up, although the second began only after the first: they
  // share the 15 seconds. The two steps of 10 ms are done, and the last one still waits.
  await vi.advanceTimersByTimeAsync(5000)
  const ended = ['first given up', 'second given up', 'audit cancelled', 'task unlocked']
  expect([whoIsIn(), steps]).toEqual(['mlopez7', ended.map((name) => `${name} by mlopez7`)])
  // At 20.1 s the rest is given up too. Its 20 seconds count from the announcement, not from the
  // start of giving back at about 15 s.
  await vi.advanceTimersByTimeAsync(200)
  expect([whoIsIn(), steps.at(-1)]).toEqual(['rpatel3', 'the rest given up by mlopez7'])
  expect([$oruLoading.isChanging(), $kvServiceManager.isClosed, topLayer()]).toEqual([
    false,
    false,
    undefined,
  ])
  stop()
})

test('the outcome of a print is told only to the associate who began it', async () => {
  const told = vi.fn()
  const print = () => untilHandedOver(step('printed')).then(told)
  await print()
  void print()
  announce(ravi)
  // The hand-over doesn't wait for a print, so the second one ends under rpatel3. The single call
  // of `told` comes from the first.
  await vi.waitFor(() => expect(steps).toEqual(['printed by mlopez7', 'printed by rpatel3']))
  expect(told).toHaveBeenCalledOnce()
})
