import { computed, nextTick, reactive, shallowReactive, shallowRef } from 'vue'
import { on } from '../events'
import { $kvToastr } from '../overlays/toastr'
import { $kvServiceManager } from '../requests-under-way'
import { text } from '../text'
import { declaredParams, mirrorAddress } from './address'
import { behind, front, history, placeOf, whetherLeft, type Entry } from './history'
import { loadFeature } from './load-feature'
import type { AddressParam, Given, PlaceName } from './place'
import { findState, lineage } from './router-helper'
import { Screen, type Header, type Params, type Place, type StateDefinition, type Verdict } from './screen'

interface GoOptions {
  /** Enters the screen in front anew, with these parameters. */
  reload?: boolean
  /** Fetches the state's module first. */
  load?: () => Promise<unknown>
  /** From the menu, or by a parent app's link: what is unfinished ends, wherever it lies. */
  startsTask?: boolean
  /** The screen in front is not asked: whoever could answer is gone. */
  unasked?: boolean
}

/** A change of the history: the entry to show, and what the history is then. */
interface Move {
  next: Entry
  history: Entry[]
}

interface Wish {
  to: Place
  load?: GoOptions['load']
  startsTask?: boolean
  plan: () => Move | undefined
}

const MOST_COVERED_ALIVE = 10

const justLeft = shallowRef<Place>()
/** Every entry on the page: the one in front, the covered ones, and those on their way out. */
const alive = shallowReactive(new Set<Entry>())

export const screens = {
  alive,

  get front(): Place | undefined {
    return placeOf(front.value)
  },
  get behind(): Place | undefined {
    return placeOf(behind.value)
  },
  get justLeft(): Place | undefined {
    return justLeft.value
  },
  isFront: (entry: Entry) => entry === front.value,
  whetherLeft,

  /** Opens a screen, and tells whether the wish was carried out. */
  go<Name extends PlaceName>(
    state: Name,
    params?: Given<Name>,
    { reload, load, startsTask, unasked }: GoOptions = {},
  ): Promise<boolean> {
    const to: Place = { state, params: params ?? {} }
    return leaveFor({ to, load, startsTask, plan: () => planGo(to, reload) }, unasked)
  },

  back(steps = 1): Promise<boolean> {
    const target = history.value[Math.max(0, history.value.length - 1 - steps)]
    if (!target || target === front.value) return Promise.resolve(false)
    return leaveFor({ to: placeOf(target)!, plan: () => planReturn(target) })
  },

  /** Out of a flow: back to the screen that opened it, however many of the flow's screens came since. */
  backPast(states: readonly PlaceName[]): Promise<boolean> {
    const steps = [...history.value]
      .reverse()
      .findIndex(({ definition }) => !states.includes(definition.state))
    return screens.back(steps)
  },

  /** Back to this screen, however far behind it lies. Where it does not, it takes the place of the one in front. */
  returnTo(state: PlaceName): Promise<boolean> {
    return leaveFor({
      to: { state, params: {} },
      load: () => loadFeature(state),
      plan() {
        const covered = history.value.slice(0, -1)
        const known = [...covered].reverse().find(({ definition }) => definition.state === state)
        if (known) return planReturn(known)
        const next = newEntry(findState(state)!, {})
        return { next, history: [...covered, next] }
      },
    })
  },

  /** The one way back behind the header's button, the host's key and the platform's key. */
  pressBack() {
    const { back, backDisabled } = header.value
    if (backDisabled || front.value?.screens.some((screen) => screen.closeOne())) return
    if (typeof back === 'function') back()
    else void screens.back()
  },

  /** Changes a parameter of the screen in front without entering it anew. */
  setParam(name: AddressParam, value: unknown) {
    if (!front.value) return
    const { definition, params } = front.value
    // Through the proxy that its screens hold, so that they notice.
    reactive(params)[name] = value
    mirrorAddress(definition, params)
  },

  /** Covered screens are built anew when the associate returns to them, but for those that have to be asked. */
  dropKept() {
    for (const entry of alive) if (entry !== front.value && !isUnfinished(entry)) end(entry)
  },
}

/** What the header shows: an inner screen's word counts before that of its frame. */
export const header = computed<Header>(() =>
  Object.assign({}, ...(front.value?.screens ?? []).map((screen) => screen.currentHeader)),
)

export const canGoBack = computed(() => history.value.length > 1)

let newest: Wish | undefined

/** Of several wishes the newest wins; the same one twice counts once. */
async function leaveFor(wish: Wish, unasked = false): Promise<boolean> {
  if (newest && isSamePlace(newest.to, wish.to) && !unasked) return false
  newest = wish
  try {
    await wish.load?.()
    if (newest !== wish) return false
    const ending = unasked ? [] : whatEnds(wish)
    for (const entry of ending) {
      const verdict = await askToEnd(entry, wish.to)
      // A question that was closed without an answer keeps the associate here, too.
      if (newest !== wish || !verdict) return false
      if (typeof verdict === 'object' && entry === front.value) return await goElsewhere(verdict)
    }
    const move = wish.plan()
    // No way back leads to what was given up.
    if (move) carryOut({ ...move, history: move.history.filter((entry) => !ending.includes(entry)) })
    return true
  } catch (error) {
    console.error(`${wish.to.state} could not be opened`, error)
    if (newest === wish) $kvToastr.error(text('failedToLoadPleaseTryAgain'))
    return false
  } finally {
    if (newest === wish) newest = undefined
  }
}

function goElsewhere({ state, params }: Exclude<Verdict, boolean>) {
  newest = undefined
  return screens.go(state, params, { load: () => loadFeature(state), unasked: true })
}

/** What has unfinished work, and would end with this wish. The newest comes first. */
function whatEnds({ plan, startsTask }: Wish): Entry[] {
  const move = plan()
  if (!move) return []
  const { next, history: kept } = move
  const { startsAfresh } = next.definition.config
  return [...history.value]
    .reverse()
    .filter((entry) => entry !== next && (startsTask || startsAfresh || !kept.includes(entry)))
    .filter(isUnfinished)
}

async function askToEnd(entry: Entry, to: Place): Promise<Verdict> {
  for (const screen of [...entry.screens].reverse()) {
    const verdict = await screen.judge(to)
    if (verdict !== true) return verdict
  }
  return true
}

function planGo({ state, params: given }: Place, reload = false): Move | undefined {
  const definition = findState(state)
  if (!definition) throw new Error('no such screen')
  const { beginsAt, params: live = [] } = definition.config
  if (beginsAt && !live.some((name) => given[name])) return planGo({ state: beginsAt, params: {} })
  const params = declaredParams(definition, given)
  const entries = history.value
  if (reload && front.value?.definition === definition) {
    const next = newEntry(definition, params)
    return { next, history: [...entries.slice(0, -1), next] }
  }
  if (shows(front.value, definition, params)) return
  if (shows(behind.value, definition, params)) return planReturn(behind.value!)
  if (definition.config.home && entries[0]?.definition === definition) return planReturn(entries[0])
  const open = definition.config.isOnlyOne && entries.find((entry) => entry.definition === definition)
  if (open) return planReturn(open)
  const next = newEntry(definition, params)
  return { next, history: definition.config.home ? [next] : [...entries, next] }
}

function planReturn(next: Entry): Move | undefined {
  if (next === front.value) return
  return { next, history: history.value.slice(0, history.value.indexOf(next) + 1) }
}

function carryOut({ next, history: entries }: Move) {
  const former = front.value
  // What the next screen drops on entering is still told that it was left.
  const left = former?.screens ?? []
  const asked = $kvServiceManager.soFar()
  // Built first: when that fails, the former screen stays.
  if (!next.screens.length) next.screens = lineage(next.definition).map((own) => new Screen(own, next.params))
  // What the next screen asked for while it was built is not among them.
  $kvServiceManager.cancelReads(asked)
  alive.add(next)
  left.forEach((screen) => screen.cover())
  justLeft.value = placeOf(former)
  history.value = entries
  mirrorAddress(next.definition, next.params)
  next.screens.forEach((screen) => screen.tell('beforeEnter'))
  void nextTick(() => {
    next.screens.forEach((screen) => screen.tell('entered'))
    left.forEach((screen) => screen.tell('left'))
    endWhatIsOver()
  })
}

function endWhatIsOver() {
  const behind = history.value.filter((entry) => entry !== front.value && alive.has(entry))
  const kept = behind.filter(({ definition }) => definition.config.cache !== false)
  const held = behind.filter(isUnfinished)
  const covered = front.value?.definition.config.startsAfresh
    ? []
    : [...held, ...kept.slice(-MOST_COVERED_ALIVE)]
  const stays = new Set([...covered, front.value])
  for (const entry of alive) if (!stays.has(entry)) end(entry)
}

const isUnfinished = ({ screens }: Entry) => screens.some((screen) => screen.isUnfinished)

function end(entry: Entry) {
  alive.delete(entry)
  entry.screens.forEach((screen) => screen.end())
  entry.screens = []
}

// What they hold can be given back in their name.
on('associateLeaves', () => alive.forEach(({ screens }) => screens.forEach((screen) => screen.letGo())))

const newEntry = (definition: StateDefinition, params: Params): Entry => ({ definition, params, screens: [] })

const shows = (entry: Entry | undefined, definition: StateDefinition, params: Params) =>
  entry?.definition === definition && isSame(entry.params, params)

const isSamePlace = (one: Place, other: Place) =>
  one.state === other.state && isSame(one.params, other.params)

function isSame(one: Params, other: Params) {
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...names].every((name) => one[name] === other[name])
}
