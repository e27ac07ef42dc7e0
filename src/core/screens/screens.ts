import { computed, nextTick, reactive, shallowReactive, shallowRef } from 'vue'
import { on } from '../events'
import { $kvToastr } from '../overlays/toastr'
import { $kvServiceManager } from '../requests-under-way'
import { text } from '../text'
import { declaredParams, mirrorAddress, writeAddress } from './address'
import { behind, front, history, placeOf, whetherLeft, type Entry } from './history'
import { loadFeature } from './load-feature'
import type { AddressParam, Given, PlaceName } from './place'
import { findState, lineage } from './router-helper'
import { Screen, type Header, type Params, type Place, type StateDefinition, type Verdict } from './screen'

interface GoOptions {
  /** If the same screen is in front, builds it anew with these parameters. */
  reload?: boolean
  /** Loads the feature of the screen first. */
  load?: () => Promise<unknown>
  /** The associate comes from the menu or a link. Unfinished work ends on all screens, covered ones too. */
  startsTask?: boolean
  /** Unfinished work ends without a question, because the associate has left or has answered already. */
  unasked?: boolean
}

/** A change of the history: the entry that comes to the front, and the new history. */
interface Move {
  next: Entry
  history: Entry[]
}

/** A request to go to another screen. The associate may still decide to stay. */
interface Wish {
  to: Place
  load?: GoOptions['load']
  startsTask?: boolean
  plan: () => Move | undefined
}

const MOST_COVERED_ALIVE = 10
/** Associates may work through the menu for a whole shift. Nobody goes back further than this. */
const LONGEST_HISTORY = 50

const justLeft = shallowRef<Place>()
/** The entries whose screens are alive: the one in front, covered ones, and those that are about to end. */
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

  /** Opens a screen. Resolves to false if that did not happen, for example because the associate chose to stay. */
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

  /** Leaves a flow of several screens: goes back to the last screen that is not one of these states. */
  backPast(states: readonly PlaceName[]): Promise<boolean> {
    const steps = [...history.value]
      .reverse()
      .findIndex(({ definition }) => !states.includes(definition.state))
    return screens.back(steps)
  },

  /** Goes back to this screen, however far back it is. If it is not in the history, it replaces the screen in front. */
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

  /** Goes back. The button in the header, the host container's key and the platform's key all lead here. */
  pressBack() {
    const { back } = header.value
    if (front.value?.screens.some((screen) => screen.closeOne())) return
    if (typeof back === 'function') back()
    else void screens.back()
  },

  /** Changes a parameter of the screen in front without building the screen anew. */
  setParam(name: AddressParam, value: unknown) {
    if (!front.value) return
    const { definition, params } = front.value
    // The screens hold a reactive proxy of the parameters, and only notice a change that is made through it.
    reactive(params)[name] = value
    mirrorAddress(definition, params)
  },

  /**
   * Call this when something is sent, and the returned function when it is recorded. If the screen in front is a form,
   * its older copies leave the history. The associate left them through the menu, and began anew. On their way back,
   * they would find them there, filled in and ready to be recorded a second time. What was entered for another item
   * stays.
   */
  handingIn(): () => void {
    const entries = [...history.value].reverse()
    // A job may have several forms in a row, such as the markdown of an item and its price.
    const before = entries.findIndex((entry) => !isForm(entry))
    const forms = entries.slice(0, before)
    const older = entries.filter((entry) => {
      const newest = forms.find(({ definition }) => definition === entry.definition)
      return newest && newest !== entry && subjectOf(newest) === subjectOf(entry)
    })
    return () => {
      if (!older.length) return
      history.value = history.value.filter((entry) => !older.includes(entry) || entry === front.value)
      endWhatIsOver()
    }
  },

  /**
   * Whether the associate may have entered something in a form that ends without a question. Only who goes back from such
   * a form loses that, but a restart of the app ends all forms.
   */
  hasEntries: () =>
    [...alive].some(
      (entry) => isForm(entry) && entry.screens.some((screen) => screen.isUsed && !screen.asks),
    ),

  /** Ends the covered screens, except forms and those with unfinished work. They are built anew when the associate goes back. */
  dropKept() {
    for (const entry of alive) if (entry !== front.value && !isHeld(entry)) end(entry)
  },
}

/** What the header shows. The settings of a child screen override those of its parent. */
export const header = computed<Header>(() =>
  Object.assign({}, ...(front.value?.screens ?? []).map((screen) => screen.currentHeader)),
)

export const canGoBack = computed(() => history.value.length > 1)

let newest: Wish | undefined
/** The associate reads that a screen could not be loaded. That must not stand on the next screen that opens. */
let tellsFailure = false

/** Carries out a wish. If another wish follows before that is done, the newer one wins. A repeated wish is ignored. */
async function leaveFor(wish: Wish, unasked = false): Promise<boolean> {
  if (newest && isSamePlace(newest.to, wish.to) && !unasked) return false
  newest = wish
  try {
    await wish.load?.()
    if (newest !== wish) return false
    const ending = unasked ? [] : whatEnds(wish)
    for (const entry of ending) {
      const verdict = await askToEnd(entry, wish.to)
      if (newest !== wish) return false
      // If the associate closed the question without an answer, they stay, too.
      if (!verdict) {
        // If they have given up newer work before this question, they go back to the screen that they don't leave.
        if (entry !== ending[0]) carryOut(planReturn(entry)!)
        return false
      }
      if (typeof verdict === 'object' && entry === front.value) return await goElsewhere(verdict)
    }
    const move = wish.plan()
    if (tellsFailure) $kvToastr.forgetErrors()
    tellsFailure = false
    if (move) carryOut(without(ending, move))
    return true
  } catch (error) {
    console.error(`${wish.to.state} could not be opened`, error)
    if (newest !== wish) return false
    $kvToastr.error(text('failedToLoadPleaseTryAgain'))
    tellsFailure = true
    return false
  } finally {
    if (newest === wish) newest = undefined
  }
}

function goElsewhere({ state, params }: Exclude<Verdict, boolean>) {
  newest = undefined
  return screens.go(state, params, { load: () => loadFeature(state), unasked: true })
}

/** The entries with unfinished work that would end with this wish, newest first. */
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

/** Leaves the given-up work out of the history, and the screens that were opened from it, such as its details. */
function without(ending: readonly Entry[], move: Move): Move {
  const first = move.history.findIndex((entry) => ending.includes(entry))
  if (first < 0) return move
  const kept = move.history.slice(0, first)
  const last = kept[first - 1]
  // The work was begun on the screen that opens now. The associate goes back to it, so that it isn't there twice.
  if (shows(last, move.next.definition, move.next.params)) return { next: last!, history: kept }
  return { next: move.next, history: [...kept, move.next] }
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
  const params = declaredParams(definition, given)
  const { beginsAt, params: live = [] } = definition.config
  const needed = live.length ? live : Object.keys(params)
  if (beginsAt && !needed.some((name) => params[name])) return planGo({ state: beginsAt, params: {} })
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
  // The next screen may end these screens when it is entered. They are still told that they were left.
  const left = former?.screens ?? []
  const asked = $kvServiceManager.soFar()
  // The next screen is built before anything else changes. If that fails, the former screen stays in front.
  if (!next.screens.length) next.screens = lineage(next.definition).map((own) => new Screen(own, next.params))
  // `asked` does not contain the requests that the next screen sent while it was built.
  $kvServiceManager.cancelReads(asked)
  alive.add(next)
  left.forEach((screen) => screen.cover())
  justLeft.value = placeOf(former)
  history.value = shortened(entries)
  mirrorAddress(next.definition, next.params)
  next.screens.forEach((screen) => screen.tell('beforeEnter'))
  void nextTick(() => {
    next.screens.forEach((screen) => screen.tell('entered'))
    left.forEach((screen) => screen.tell('left'))
    endWhatIsOver()
  })
}

/** Drops the oldest entries, except the first screen and unfinished work. */
function shortened(entries: Entry[]): Entry[] {
  const excess = entries.length - LONGEST_HISTORY
  return entries.filter((entry, place) => !place || place > excess || isUnfinished(entry))
}

function endWhatIsOver() {
  const behind = history.value.filter((entry) => entry !== front.value && alive.has(entry))
  const kept = front.value?.definition.config.startsAfresh
    ? []
    : behind.filter(({ definition }) => definition.config.cache !== false).slice(-MOST_COVERED_ALIVE)
  const stays = new Set([...behind.filter(isHeld), ...kept, front.value])
  for (const entry of alive) if (!stays.has(entry)) end(entry)
}

const isUnfinished = ({ screens }: Entry) => screens.some((screen) => screen.isUnfinished)
const isForm = ({ definition }: Entry) => definition.config.cache === 'always'
const subjectOf = ({ definition, params }: Entry) =>
  definition.config.isAbout ? definition.config.isAbout(params) : writeAddress(definition, params)
const isHeld = (entry: Entry) => isForm(entry) || isUnfinished(entry)

function end(entry: Entry) {
  alive.delete(entry)
  entry.screens.forEach((screen) => screen.end())
  entry.screens = []
}

// The associate is still signed in, so locks can be given back in their name.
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
