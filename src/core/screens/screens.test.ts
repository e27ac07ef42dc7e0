/*
 * Drives the screen history through `screens` with a register of small invented states, and checks
 * what came of each move. The states share one controller, which writes every step of a screen's
 * life into `log`, so most tests compare the order of those lines or ask which build is in front.
 * The history, the living screens and the register belong to the modules and outlive a test, so
 * each test begins with a move to home. Tests steer the controller through the variables
 * `verdict`, `whileBuilt` and `whileWorking`; `beforeEach` resets the first, and a test that sets
 * one of the others puts it back itself.
 */
import { effectScope, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '../events'
import { $kvServiceManager, AbortHandle, type Purpose } from '../requests-under-way'
import { readAddress } from './address'
import { toasts } from '../overlays/toastr'
import type { PlaceName } from './place'
import { routerHelper } from './router-helper'
import type { Params, Screen, StateDefinition, Verdict } from './screen'
import { canGoBack, header, screens } from './screens'

const log: string[] = []
/**
 * Never reset, so a number identifies one build of a screen: the same number means that the screen
 * was kept, a greater one that it was built later.
 */
let built = 0
/**
 * Runs in the middle of a controller, where a real screen would send its first requests.
 */
let whileBuilt = () => {}
let whileWorking: (screen: Screen<any>) => void = () => {}
let verdict: () => Verdict | Promise<Verdict> = () => true

function define(state: string, config: Partial<StateDefinition['config']> = {}): StateDefinition {
  const controller = (screen: Screen<any>) => {
    const number = ++built
    // Fixed when the screen is built: after `setParam`, the log lines keep the old item, while the
    // title below reads the parameter anew.
    const name = `${state}${screen.params.item ?? ''}`
    log.push(`${name} built`)
    whileBuilt()
    screen.onEntered(() => log.push(`${name} entered`))
    screen.onLeft(() => log.push(`${name} left`))
    screen.onDestroyed(() => log.push(`${name} destroyed`))
    screen.on('scanned', (value) => log.push(`${name} scanned ${value}`))
    screen.on('rerunSearch', () => log.push(`${name} heard news`))
    // `verdict` is looked up when the question is put, so a test can change the answer after the
    // screen was built.
    if (state === 'count') screen.unfinished({ isThere: () => true, ask: () => verdict() })
    if (state === 'work') whileWorking(screen)
    screen.header(() => ({ title: `${state}${screen.params.item ?? ''}` }))
    return { number }
  }
  // `config` comes last, so a state can replace the address. The others carry `item` in it, which
  // makes two items two different places.
  return { state: state as PlaceName, config: { url: `/${state}?item`, page: {}, controller, ...config } }
}

beforeAll(() => {
  // Done once for all tests, because the register refuses a state name that it already holds.
  routerHelper.configureStates(
    [
      define('home', { home: true, url: '/home' }),
      define('item', { params: ['record'] }),
      define('form', { cache: false }),
      define('entry', { cache: 'always' }),
      define('step2', { cache: 'always' }),
      define('count'),
      define('work', { cache: false }),
      define('start', { startsAfresh: true }),
      define('only', { isOnlyOne: true, url: '/only' }),
      define('step', { params: ['record'], beginsAt: 'start' as PlaceName }),
      define('detail', { beginsAt: 'start' as PlaceName }),
      define('tool'),
      define('tool.list', { view: 'inner' }),
    ],
    'home',
  )
})

beforeEach(async () => {
  // Must come before the move to home: a count screen left by the previous test is asked during
  // that move, and an old refusal would keep it open.
  verdict = () => true
  await go('home')
  // Cleared after the move, which writes lines of its own. The array is emptied and not replaced,
  // as living screens keep writing to it.
  log.length = 0
})

/**
 * A move resolves before `entered` and `left` are told and before finished screens end, since
 * `carryOut` puts these off to the next tick. Without this wait, the log would lack those lines.
 */
async function settled(change: Promise<boolean>) {
  const done = await change
  await nextTick()
  return done
}
/** `screens.go` for the screens of this test, whose names the compiler does not know. */
const open = screens.go as (state: string, params?: Params, options?: object) => Promise<boolean>
/**
 * Waits for the whole move. Tests that need several wishes under way at once use `open` or hold
 * back the promise.
 */
const go = (...args: Parameters<typeof open>) => settled(open(...args))
const back = (steps?: number) => settled(screens.back(steps))
const numberInFront = () =>
  ([...screens.alive].find(screens.isFront)!.screens[0]!.vm as { number: number }).number

test('a covered screen is kept, and hears that it was left only after the next one was entered', async () => {
  await go('item', { item: 1 })
  const first = numberInFront()
  await go('item', { item: 2 })
  expect(numberInFront()).not.toBe(first)
  expect(log).toEqual([
    'item1 built',
    'item1 entered',
    'home left',
    'item2 built',
    'item2 entered',
    'item1 left',
  ])
  expect(screens.behind).toMatchObject({ state: 'item', params: { item: '1' } })

  await back()
  expect(numberInFront()).toBe(first)
  // The first six lines were checked above. There is no second "item1 built", and item2 is told
  // that it was left before it is destroyed.
  expect(log.slice(6)).toEqual(['item1 entered', 'item2 left', 'item2 destroyed'])
  expect(screens.justLeft).toMatchObject({ state: 'item', params: { item: '2' } })
})

test('scans only reach the screen in front, news reach covered screens, too', async () => {
  await go('item', { item: 1 })
  await go('item', { item: 2 })
  log.length = 0
  broadcast('scanned', '123')
  broadcast('rerunSearch', '123')
  expect(log).toEqual(['item2 scanned 123', 'home heard news', 'item1 heard news', 'item2 heard news'])
})

test('a screen with `isOnlyOne` is never open twice: opening it again leads back to it', async () => {
  await go('only')
  const only = numberInFront()
  await go('item')
  await go('form')
  // Item and form lie above the open screen in the history, so going back to it drops both and
  // leaves home behind it.
  await go('only', {}, { startsTask: true })
  expect([numberInFront(), screens.behind?.state]).toEqual([only, 'home'])
})

test('a screen without cache is built anew when the associate comes back, and so are dropped screens', async () => {
  await go('form')
  const form = numberInFront()
  await go('item')
  await back()
  expect(numberInFront()).toBeGreaterThan(form)

  await go('item')
  const item = numberInFront()
  // The form is just behind the item, so this goes back to it and the item ends. Home is then the
  // one covered screen: `dropKept` ends it, and the step back builds it anew with a higher number.
  await go('form')
  screens.dropKept()
  await back()
  expect(numberInFront()).toBeGreaterThan(item)
})

test('a screen with cache "always" is kept until the associate goes back from it', async () => {
  await go('entry')
  const entry = numberInFront()
  await go('start')
  await go('item')
  screens.dropKept()
  for (let item = 0; item < 11; item++) await go('item', { item })
  // The history holds 15 entries: home, entry, start and twelve items. From index 14, 13 steps
  // lead to index 1, the entry. It outlived `start`, `dropKept` and the limit of ten, as forms are
  // held.
  await back(13)
  expect(numberInFront()).toBe(entry)
  await back()
  expect(log).toContain('entry destroyed')
})

test('a form that is handed in takes its older copies along, but no other screen', async () => {
  const way = async () => {
    const states = [screens.front!.state as string]
    // Walks back until the first screen refuses another step, so it uses up the history and leaves
    // home in front for the next part.
    while (await back()) states.push(screens.front!.state)
    return states.reverse()
  }
  // The associate leaves a job of two forms for another task, and begins the job anew.
  await go('entry', { item: 2 })
  await go('item', { item: 1 })
  await go('entry', { item: 1 })
  await go('step2', { item: 1 })
  await go('item')
  await go('entry', { item: 1 })
  await go('step2', { item: 1 })
  // The older copies are picked out here but stay until `whenDone` runs, so all eight screens are
  // still alive in between.
  const whenDone = screens.handingIn()
  expect(screens.alive.size).toBe(8)
  whenDone()
  // "step21" is the state step2 with item 1. The entry for item 2 stays because its address
  // differs.
  expect(log.filter((line) => line.endsWith('destroyed'))).toEqual(['entry1 destroyed', 'step21 destroyed'])
  expect(await way()).toEqual(['home', 'entry', 'item', 'item', 'entry', 'step2'])

  // What is done on any other screen, such as a pick for an item, changes nothing.
  await go('entry', { item: 1 })
  await go('item', { item: 1 })
  await go('entry', { item: 2 })
  await go('item', { item: 2 })
  // An item is in front, so the row of forms at the end of the history is empty and nothing counts
  // as an older copy.
  screens.handingIn()()
  expect(await way()).toEqual(['home', 'entry', 'item', 'entry', 'item'])
})

test('opening the screen just behind goes back to it, and opening home empties the history', async () => {
  await go('item', { item: 1 })
  await go('form')
  await go('item', { item: 1 })
  expect(screens.behind?.state).toBe('home')
  // Already in front, so nothing is carried out: `entered` was told on opening and on coming back,
  // not a third time.
  await go('item', { item: 1 })
  expect(log.filter((line) => line === 'item1 entered')).toHaveLength(2)
  await go('form')
  await go('home')
  expect(canGoBack.value).toBe(false)
  expect(await back()).toBe(false)
})

test('going back by several steps stops at the first screen', async () => {
  for (const item of [1, 2, 3, 4]) await go('item', { item })
  // Five entries: index 4 minus 2 is item 2. With 99 steps the index would be negative and is
  // raised to 0, which is home.
  await back(2)
  expect(screens.front?.params.item).toBe('2')
  await back(99)
  expect(screens.front?.state).toBe('home')
})

test('only the last ten covered screens stay alive', async () => {
  for (let item = 0; item < 14; item++) await go('item', { item })
  // The one in front and ten covered ones, items 3 to 12. Item 0 keeps its place in the history
  // without a living screen, so coming back builds it a second time.
  expect(screens.alive.size).toBe(11)
  await back(13)
  expect(log.filter((line) => line === 'item0 built')).toHaveLength(2)
})

test('parameters in the address become texts, and declared records are handed over as they are', async () => {
  const record = { counted: 3 }
  await go('item', { item: 12, record, other: 'x' })
  expect(screens.front!.params).toEqual({ item: '12', record })
  expect(location.hash).toBe('#/item?item=12')
  expect(header.value.title).toBe('item12')
  screens.setParam('item', '13')
  expect(location.hash).toBe('#/item?item=13')
  expect(header.value.title).toBe('item13')
  expect(log.filter((line) => line.endsWith('built'))).toHaveLength(1)
  // `reload` replaces the entry in front instead of adding one, so home is still directly behind.
  await go('item', { item: 14 }, { reload: true })
  expect(screens.behind?.state).toBe('home')
  expect(header.value.title).toBe('item14')
})

test('the old screen stays until the new one has loaded, and a failed load can be tried again', async () => {
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined)
  toasts.length = 0
  expect(await go('item', {}, { load })).toBe(false)
  expect(toasts).toHaveLength(1)
  expect(screens.front?.state).toBe('home')
  expect(await go('item', {}, { load })).toBe(true)
  expect(screens.front?.state).toBe('item')
  // The failed load left a mark, and the next move that succeeds makes the error fade.
  expect(toasts.every(({ isFading }) => isFading)).toBe(true)
  quiet.mockRestore()
})

test('while a screen loads, a second tap for it does nothing, and a tap for another screen wins', async () => {
  const waiting: (() => void)[] = []
  const load = () => new Promise<void>((resolve) => waiting.push(resolve))
  const loads = (number: number) => vi.waitUntil(() => waiting.length === number)
  const slow = open('item', { item: 1 }, { load })
  await loads(1)
  const again = open('item', { item: 1 }, { load })
  const other = open('form', {}, { load })
  // The repeated tap is turned away before it calls `load`, so two loads are waiting and not
  // three.
  await loads(2)
  waiting.forEach((resolve) => resolve())
  expect(await Promise.all([slow, again, other])).toEqual([false, false, true])
  expect(screens.front?.state).toBe('form')
})

test('a screen with unfinished work is asked once, and can keep the associate or send them elsewhere', async () => {
  await go('count')
  let answer!: (verdict: Verdict) => void
  const asked = vi.fn(() => new Promise<Verdict>((resolve) => (answer = resolve)))
  verdict = asked
  // Going back pauses at its first await, and by then the menu's wish is the newest. The former
  // gives up without asking, and the latter puts the one question.
  const pressed = back()
  const menu = go('form', {}, { startsTask: true })
  await nextTick()
  answer(false)
  expect(await Promise.all([pressed, menu])).toEqual([false, false])
  expect(asked).toHaveBeenCalledTimes(1)
  expect(screens.front?.state).toBe('count')

  // The named screen opens on top without a further question, so count is still alive behind it.
  verdict = () => ({ state: 'item', params: { item: 7 } }) as object as Verdict
  await back()
  expect(screens.front).toMatchObject({ state: 'item', params: { item: '7' } })
  expect(screens.behind?.state).toBe('count')
})

test('a question without an answer does not hold up the next associate', async () => {
  await go('count')
  verdict = () => undefined as unknown as Verdict
  expect(await go('start')).toBe(false)

  verdict = () => new Promise(() => {})
  void open('start')
  // `unasked` replaces the pending wish and skips `verdict`, so count ends although its question
  // would never be answered.
  expect(await go('home', {}, { unasked: true })).toBe(true)
  expect(await go('form')).toBe(true)
})

test('a covered screen is only asked when it would end', async () => {
  const asked = vi.fn(() => true)
  verdict = asked
  await go('count')
  for (let item = 0; item < 12; item++) await go('item', { item })
  expect(asked).not.toHaveBeenCalled()
  screens.dropKept()
  // Both would end the covered count screen: `start` because it begins afresh, home because it
  // empties the history. A refusal at the first question leaves the associate where they were, at
  // item 11.
  for (const end of ['start', 'home']) {
    asked.mockReturnValueOnce(false)
    expect(await go(end)).toBe(false)
    expect(screens.front?.params.item).toBe('11')
  }
  expect(log).not.toContain('count destroyed')
  expect(await go('start')).toBe(true)
  expect(log).toContain('count destroyed')
  expect(asked).toHaveBeenCalledTimes(3)
})

test('an associate who gives up one work, but not the one behind it, is back at the latter', async () => {
  whileWorking = (screen) => screen.unfinished({ isThere: () => true, ask: () => true })
  await go('count')
  await go('item', { item: 1 })
  await go('work')
  verdict = () => false
  // Questions go from the newest work to the oldest. Work agrees and count refuses, so the history
  // is cut back to count.
  expect(await go('form', {}, { startsTask: true })).toBe(false)
  expect([screens.front?.state, screens.behind?.state]).toEqual(['count', 'home'])

  // Also from a screen that was opened from the given-up work.
  await go('work')
  await go('item', { item: 2 })
  expect(await go('form', {}, { startsTask: true })).toBe(false)
  expect([screens.front?.state, screens.behind?.state]).toEqual(['count', 'home'])
  whileWorking = () => {}
})

test('opening the screen on which given-up work was begun goes back to it', async () => {
  await go('tool')
  await go('count')
  await go('item')
  // The plan is home, tool, count, item and a new tool. Giving up count cuts this to home and
  // tool, and as that tool shows the same place, it is used instead of the new one.
  expect(await go('tool', {}, { startsTask: true })).toBe(true)
  expect([screens.front?.state, screens.behind?.state]).toEqual(['tool', 'home'])
  expect(log.filter((line) => line === 'tool built')).toHaveLength(1)
})

test('in a long history, the oldest screens end, except unfinished work', async () => {
  await go('entry')
  await go('count')
  // Beyond 50 entries the oldest go, even forms. Home is spared as the first and count for its
  // work, so the history settles at 51 entries.
  for (let item = 0; item < 60; item++) await go('entry', { item })
  expect(log).toContain('entry destroyed')
  expect(screens.alive.size).toBeLessThan(60)
  const way = [screens.front?.state]
  while (await back()) way.push(screens.front?.state)
  expect(way.slice(-3)).toEqual(['entry', 'count', 'home'])
})

test('whichever way unfinished work ends, the associate is asked, and its locks are given back once', async () => {
  const undo = vi.fn()
  const ask = vi.fn<() => Verdict>(() => false)
  let isThere = true
  whileWorking = (screen) => screen.unfinished({ isThere: () => isThere, ask, undo })
  // Tries the same way out twice: the first answer is no and must hold the screen, the second is
  // yes and must let it end.
  const leave = async (away: () => Promise<boolean>) => {
    ask.mockReturnValueOnce(false)
    const isHeld = !(await away())
    return isHeld && (await away())
  }
  ask.mockReturnValue(true)
  for (const away of [
    () => back(),
    () => go('home'),
    () => go('start'),
    () => go('item', {}, { startsTask: true }),
    // Also from another screen that covers it.
    async () => (await go('item', { item: 5 })) && (await back(2)),
    async () => (await go('item', { item: 6 })) && (await go('form', {}, { startsTask: true })),
  ]) {
    await go('home')
    await go('work')
    undo.mockClear()
    expect(await leave(away)).toBe(true)
    expect(undo).toHaveBeenCalledTimes(1)
    expect([undefined, 'home']).toContain(screens.behind?.state)
  }

  // Nobody is asked when the screen opens another one on top of it, or when the work is finished.
  await go('work')
  ask.mockClear()
  await go('item')
  isThere = false
  await go('home')
  expect(ask).not.toHaveBeenCalled()

  isThere = true
  await go('work')
  undo.mockClear()
  // The lock is given back here, and the work is forgotten with it. When home then ends the
  // screen, there is nothing left to undo a second time.
  broadcast('associateLeaves')
  await go('home', {}, { unasked: true })
  expect(undo).toHaveBeenCalledTimes(1)
  expect(ask).not.toHaveBeenCalled()
  whileWorking = () => {}
})

test('a screen that needs a live record opens with it; without it, the screen opens where the work begins', async () => {
  await go('step', { record: {} })
  expect(screens.front?.state).toBe('step')
  // A state that declares live records needs one of them, so `item` alone does not count. For
  // `detail`, which declares none, any parameter will do.
  await go('step', { item: 1 }, { startsTask: true })
  expect(screens.front).toEqual({ state: 'start', params: {} })
  await go('detail', { item: 1 })
  expect(screens.front?.state).toBe('detail')
  await go('detail')
  expect(screens.front?.state).toBe('start')
})

test('a component hears nothing from its screen after it was removed', async () => {
  await go('item')
  const screen = [...screens.alive].find(screens.isFront)!.screens[0]!
  const heard = vi.fn()
  // Stands for a component's own scope. Callbacks added inside it are removed when it stops, while
  // the screen lives on.
  const component = effectScope(true)
  component.run(() => {
    screen.onEntered(heard)
    screen.on('scanned', heard)
  })
  broadcast('scanned', '1')
  await go('form')
  await back()
  // Once for the scan and once for coming back to the item, which was kept meanwhile.
  expect(heard).toHaveBeenCalledTimes(2)
  component.stop()
  broadcast('scanned', '2')
  await go('form')
  await back()
  expect(heard).toHaveBeenCalledTimes(2)
})

test('a child screen and its parent are in front together', async () => {
  await go('tool.list')
  log.length = 0
  broadcast('scanned', '5')
  // Both screens belong to one history entry, parent first, so a scan reaches the two of them, and
  // the child's title overrides the parent's.
  expect(log).toEqual(['tool scanned 5', 'tool.list scanned 5'])
  expect(header.value.title).toBe('tool.list')
})

test('an unknown state changes nothing, and an unknown address leads home', async () => {
  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
  await go('item')
  // Planning throws for a name that is not registered, before the history is touched, and
  // `leaveFor` turns that into false.
  expect(await go('nope')).toBe(false)
  expect(screens.front?.state).toBe('item')
  expect(readAddress('#/nope?x=1')).toEqual({ state: 'home', params: {} })
  expect(readAddress('#/item?item=a%20b')).toEqual({ state: 'item', params: { item: 'a b' } })
  quiet.mockRestore()
})

test('leaving a screen cancels its reads, but neither changes nor the reads of the next screen', async () => {
  const ask = (purpose: Purpose) => {
    const call = new AbortHandle(purpose)
    $kvServiceManager.add(call)
    return call
  }
  const [read, change] = [ask('screen'), ask('change')]
  let next!: AbortHandle
  // Sent while the item is built, after `carryOut` has noted which requests were already under
  // way, so it is not among those cancelled.
  whileBuilt = () => (next = ask('screen'))
  await go('item')
  whileBuilt = () => {}
  expect([read, change, next].map(({ aborted }) => aborted)).toEqual([true, false, false])
})
