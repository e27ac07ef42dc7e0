import { appCache } from '@/core/app-cache'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { wasCancelled, wasOffline, wasRefused, type ServiceError } from './service-error'

/** What the back end has of a thing: a quantity, or whether it is there. */
export type State = string | number | boolean

/** One change of one thing, as plain data: it is kept on the device until the back end has told what became of it. */
export interface Change {
  /** The thing, such as an item in a bin. The next change of the same thing settles this one first. */
  about: string | number
  /** What was sent, as the associate reads it: "12 Rolled Oats into 001/001/002". */
  name: string
  /** What the back end had before, where that is known. */
  before?: State
  /** What it must have once the change is made. */
  after?: State
}

interface Rules<Sent> {
  /** Names this kind of change. */
  name: string
  /** Reads what the back end has by now. Left out where no operation tells. */
  now?: (sent: Sent) => Promise<State | undefined>
}

/** What `settle` fails with: nobody can tell yet whether this was made. */
export interface Unsettled<Sent = Change> {
  unsettled: Sent
  /** Neither what was there before nor what must be there after it: a colleague changed the same thing, too. */
  now?: State
  /** What was sent in the same request and is as unclear. */
  others?: Sent[]
  /** The device has no connection, so the back end could not be asked. */
  unsent?: 'offline'
}

interface Doubt<Sent> {
  sent: Sent
  /** Milliseconds since 1970. */
  at: number
  /** The back end of another store knows nothing of it. */
  store: string
}

/** A change that the back end doesn't show by then can't reach it any more. */
const ARRIVES_WITHIN_MS = 40_000
/** After a lost answer, the back end may need a moment until it shows the change. */
const LOOKS = 4
const LOOK_EVERY_MS = 1000
/** Nobody remembers a change for longer than this, and its figures say nothing any more. */
const LASTS_MS = 24 * 60 * 60 * 1000

const IN_DOUBT = 'changesInDoubt'

/** Doubts about changes that are still being sent. */
const underWay = new WeakMap<object, Promise<unknown>>()

const NOT_MADE: ServiceError = { errorCode: 'NOT_MADE', errorDesc: 'The change was not made' }

/**
 * Changes of one kind, such as what is put into bins, from whichever screen. Each is in doubt from the moment it is
 * sent until the back end has clearly answered, or has told later on what became of it.
 */
export function changesInDoubt<Sent extends Change>({ name, now }: Rules<Sent>) {
  const canBeTold = ({ sent, store }: Doubt<Sent>) => sent.after !== undefined && store === storeInHand()

  /** True when the change was made, false when it can't be any more. */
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
    // If the device has got to another store meanwhile, the change that was to follow must not go there.
    if (found === undefined || !canBeTold(doubt)) return unsettled
    if (found === sent.after) return true
    if (sent.before === undefined) return unsettled
    if (found !== sent.before) return { ...unsettled, now: found }
    return Date.now() - at > ARRIVES_WITHIN_MS ? false : unsettled
  }

  /** Whether all of what was sent together was made. Answers nothing as long as nobody can tell. */
  async function areMade(doubts: readonly Doubt<Sent>[]): Promise<boolean | undefined> {
    for (let look = 0; look < LOOKS && now && doubts.every(canBeTold); look++) {
      if (look)
        await $kvServiceManager.orCancelled(new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS)))
      const verdicts = await Promise.all(doubts.map(judge))
      if (verdicts.every((verdict) => verdict === true)) return true
      if (verdicts.every((verdict) => verdict === false)) return false
      // Where a colleague has changed the same thing, another look tells no more.
      if (verdicts.some((verdict) => typeof verdict === 'object' && verdict.now !== undefined)) return
    }
  }

  return {
    /**
     * Sends a change, or several in one request. When no answer comes, the back end is asked: nothing is answered if the
     * change was made, and it fails as refused if it was not. Otherwise it fails as the request did, and stays in doubt.
     */
    async make<T>(sent: Sent | readonly Sent[], send: () => Promise<T>): Promise<T | undefined> {
      const kept = doubtsAtStore<Sent>(name)
      const changes = [sent].flat() as Sent[]
      const request = { at: Date.now(), store: storeInHand() }
      const doubts = changes.map((one) => ({ sent: one, ...request }))
      kept.add(doubts)
      const sending = send()
      for (const doubt of doubts) underWay.set(doubt, sending)
      const isSent = () => doubts.forEach((doubt) => underWay.delete(doubt))
      try {
        const answer = await sending.finally(isSent)
        // A former doubt about the same thing has ended, too.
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

    /** The former changes of these things that were made without an answer. Fails with the first that nobody can tell. */
    async settle(...about: Change['about'][]): Promise<Sent[]> {
      const kept = doubtsAtStore<Sent>(name)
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

    /** What is in doubt at this store, for screens that look for their things among it. */
    all: (): Sent[] =>
      doubtsAtStore<Sent>(name)
        .all()
        .map(({ sent }) => sent),

    /** The associate has decided, or has given the work up. */
    forget(...about: Change['about'][]) {
      const kept = doubtsAtStore<Sent>(name)
      kept.remove(kept.about(about))
    },
  }
}

/** The store at which the device is. It may get to another one while an answer is awaited. */
function storeInHand() {
  const { country, site } = user.getUser()
  return `${country}/${site}`
}

/** Doubts belong to the store, whoever works there next. */
function doubtsAtStore<Sent extends Change>(name: string) {
  const key = `${name}/${storeInHand()}`
  const { getStorage, setStorage } = appCache().localStorage()
  const known = appCache().get<Record<string, Doubt<Sent>[]>>(IN_DOUBT) ?? {}
  appCache().add(IN_DOUBT, known)
  known[key] ??= getStorage<Doubt<Sent>[]>(`${IN_DOUBT}/${key}`) ?? []
  const all = () => known[key]!.filter(({ at }) => Date.now() - at < LASTS_MS)

  function keep(doubts: Doubt<Sent>[]) {
    known[key] = doubts
    setStorage(`${IN_DOUBT}/${key}`, JSON.stringify(doubts))
  }

  return {
    all,
    about(wanted: readonly Change['about'][]) {
      const names = new Set(wanted.map(String))
      return all().filter(({ sent }) => names.has(String(sent.about)))
    },
    add: (doubts: readonly Doubt<Sent>[]) => keep([...all(), ...doubts]),
    remove: (doubts: readonly Doubt<Sent>[]) => keep(all().filter((doubt) => !doubts.includes(doubt))),
  }
}
