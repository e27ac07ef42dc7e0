import { keptOnDevice } from '@/core/app-cache'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { wasCancelled, wasOffline, wasRefused, type ServiceError } from './service-error'
import { MAX_WAIT } from './transport/call'

/** The state of a thing in the back end: a quantity, or whether it exists. */
export type State = string | number | boolean

/** One change of one thing. It is plain data, because the device stores it until the outcome is known. */
export interface Change {
  /** The thing that changes, such as an item in a bin. The next change of the same thing settles this one first. */
  about: string | number
  /** The change in words for the associate, such as "12 Rolled Oats into 001/001/002". */
  name: string
  /** The state before the change, if known. */
  before?: State
  /** The state after the change, if known. */
  after?: State
}

interface Rules<Sent> {
  /** The name of this kind of change. */
  name: string
  /** Reads the current state. Left out if no operation can read it. */
  now?: (sent: Sent) => Promise<State | undefined>
  /** Set if the app itself sends the change again, however much later. Its doubts then last until they are settled. */
  isSentAgain?: true
}

/** `settle` throws this if it is still unknown whether the change was made. */
export interface Unsettled<Sent = Change> {
  unsettled: Sent
  /** The current state, if it is neither `before` nor `after`. The same thing must have changed otherwise, too. */
  now?: State
  /** Other changes of the same request that are in doubt for the same reason. */
  others?: Sent[]
  /** Set if the device has no connection, so that the app could not ask the back end. */
  unsent?: 'offline'
}

interface Doubt<Sent> {
  sent: Sent
  /** When the change was sent, in milliseconds since 1970. */
  at: number
  /** The store that got the change. Other stores know nothing about it. */
  store: string
}

/**
 * A request can arrive late, even after the app has stopped waiting for its reply. If the change hasn't shown up after
 * this time, it never will.
 */
const ARRIVES_WITHIN_MS = 2 * MAX_WAIT
/** How many times to read the state after a lost answer. The back end may show a change with some delay. */
const LOOKS = 4
const LOOK_EVERY_MS = 1000
/** After this time a doubt is dropped, because its quantities are out of date. */
const LASTS_MS = 24 * 60 * 60 * 1000

/** For each doubt whose change is still being sent, its request. */
const underWay = new WeakMap<object, Promise<unknown>>()

const NOT_MADE: ServiceError = { errorCode: 'NOT_MADE', errorDesc: 'The change was not made' }

/**
 * Handles all changes of one kind, such as items put into bins, from any screen. A change is in doubt from the moment
 * it is sent until the back end has given a clear answer, or a later check has found out what became of it.
 */
export function changesInDoubt<Sent extends Change>({ name, now, isSentAgain }: Rules<Sent>) {
  const doubtsInHand = () => doubtsAtStore<Sent>(name, isSentAgain ? Infinity : LASTS_MS)
  const canBeTold = ({ sent, store }: Doubt<Sent>) => sent.after !== undefined && store === storeInHand()

  /** Returns true if the change was made, and false if it never will be. */
  async function judge(doubt: Doubt<Sent>): Promise<boolean | Unsettled<Sent>> {
    const { sent, at } = doubt
    const unsettled = { unsettled: sent }
    if (!now || !canBeTold(doubt)) return unsettled
    let found: State | undefined
    try {
      found = await now(sent)
    } catch (failure) {
      if (wasCancelled(failure)) throw failure
      if (wasOffline(failure)) return { ...unsettled, unsent: 'offline' }
    }
    // The associate may have signed in at another store meanwhile. The caller must not send its next change there.
    if (found === undefined || !canBeTold(doubt)) return unsettled
    if (found === sent.after) return true
    if (sent.before === undefined) return unsettled
    if (found !== sent.before) return { ...unsettled, now: found }
    // The clock may have been set back since.
    return Math.abs(Date.now() - at) > ARRIVES_WITHIN_MS ? false : unsettled
  }

  /** Tells whether all changes of one request were made. Resolves to undefined if that can't be found out. */
  async function areMade(doubts: readonly Doubt<Sent>[]): Promise<boolean | undefined> {
    for (let look = 0; look < LOOKS && now && doubts.every(canBeTold); look++) {
      if (look)
        await $kvServiceManager.orCancelled(new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS)))
      const verdicts = await Promise.all(doubts.map(judge))
      if (verdicts.every((verdict) => verdict === true)) return true
      if (verdicts.every((verdict) => verdict === false)) return false
      // The same thing has changed otherwise, too, so reading again would not help.
      if (verdicts.some((verdict) => typeof verdict === 'object' && verdict.now !== undefined)) return
    }
  }

  return {
    /**
     * Sends one or several changes in one request. If the answer is lost, the back end is asked for the outcome: if
     * all were made, this resolves to undefined, and if none was, it fails like a refusal. If the outcome stays
     * unknown, it fails like the request, and the changes stay in doubt.
     */
    async make<T>(sent: Sent | readonly Sent[], send: () => Promise<T>): Promise<T | undefined> {
      const kept = doubtsInHand()
      const changes = [sent].flat() as Sent[]
      const request = { at: Date.now(), store: storeInHand() }
      const doubts = changes.map((one) => ({ sent: one, ...request }))
      kept.add(doubts)
      const sending = send()
      for (const doubt of doubts) underWay.set(doubt, sending)
      const isSent = () => doubts.forEach((doubt) => underWay.delete(doubt))
      try {
        const answer = await sending.finally(isSent)
        // The clear answer also ends earlier doubts about the same things.
        const same = kept.about(changes.map(({ about }) => about))
        kept.remove(same.filter((doubt) => !underWay.has(doubt)))
        return answer
      } catch (failure) {
        if (wasRefused(failure)) kept.remove(doubts)
        if (wasRefused(failure) || wasCancelled(failure)) throw failure
        const outcome = await areMade(doubts).catch(() => undefined)
        if (outcome === undefined) throw failure
        kept.remove(doubts)
        if (!outcome) throw NOT_MADE
      }
    },

    /**
     * Finds out what became of earlier changes of these things, and returns those that were made. Throws `Unsettled`
     * if that is still unknown for one of them.
     */
    async settle(...about: Change['about'][]): Promise<Sent[]> {
      const kept = doubtsInHand()
      const onTheirWay = kept.about(about).flatMap((doubt) => underWay.get(doubt) ?? [])
      if (onTheirWay.length) await $kvServiceManager.orCancelled(Promise.allSettled(onTheirWay))
      const doubts = kept.about(about)
      const verdicts = await Promise.all(doubts.map(judge))
      const [first, ...more] = verdicts.filter((verdict) => typeof verdict === 'object')
      if (first) {
        const sentAt = ({ unsettled }: Unsettled<Sent>) => doubts.find(({ sent }) => sent === unsettled)!.at
        const isAsUnclear = (one: Unsettled<Sent>) =>
          first.now === undefined && one.now === undefined && sentAt(one) === sentAt(first)
        const others = more.filter(isAsUnclear)
        throw others.length ? { ...first, others: others.map(({ unsettled }) => unsettled) } : first
      }
      kept.remove(doubts)
      return doubts.filter((_, place) => verdicts[place]).map(({ sent }) => sent)
    },

    /** All changes in doubt at this store, so that a screen can look for its own things. */
    all: (): Sent[] =>
      doubtsInHand()
        .all()
        .map(({ sent }) => sent),

    /** Drops the doubts about these things: the associate has decided about them, or has given the work up. */
    forget(...about: Change['about'][]) {
      const kept = doubtsInHand()
      kept.remove(kept.about(about))
    },
  }
}

/** The store where the associate is signed in. It can change while a request is under way. */
function storeInHand() {
  const { country, site } = user.getUser()
  return `${country}/${site}`
}

/** Doubts belong to the store, not to the associate who caused them. */
function doubtsAtStore<Sent extends Change>(name: string, lastsMs: number) {
  const key = `changesInDoubt/${name}/${storeInHand()}`
  const { entry: doubts, keep } = keptOnDevice<Doubt<Sent>[]>(key, [])
  const all = () => doubts.filter(({ at }) => Date.now() - at < lastsMs)

  function replaceBy(others: Doubt<Sent>[]) {
    doubts.splice(0, doubts.length, ...others)
    keep()
  }

  return {
    all,
    about(wanted: readonly Change['about'][]) {
      const names = new Set(wanted.map(String))
      return all().filter(({ sent }) => names.has(String(sent.about)))
    },
    add: (added: readonly Doubt<Sent>[]) => replaceBy([...all(), ...added]),
    remove: (settled: readonly Doubt<Sent>[]) => replaceBy(all().filter((doubt) => !settled.includes(doubt))),
  }
}
