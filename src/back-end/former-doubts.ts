import { appCache } from '@/core/app-cache'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user } from '@/core/user'
import { wasCancelled, wasRefused, type ServiceError } from './service-error'

type Id = string | number

/** What was sent, with the number of what it changes, or the numbers. */
export interface Change {
  about: Id | readonly Id[]
}

interface Rules<Sent> {
  /** Names this kind of change. */
  name: string
  /** Asks the back end whether a change came about. A failure is no "no". */
  cameAbout: (sent: Sent) => Promise<boolean>
  /** A restart of the app must not lose it. */
  outlivesTheApp?: boolean
}

interface Doubt<Sent> {
  sent: Sent
  /** When the app stopped waiting for the answer. */
  since?: number
}

/** So long the server may still be at work on what nobody waits for any more. */
const AT_WORK_MS = 4000

const IN_DOUBT = 'changesInDoubt'

/** Sent, and neither answered nor given up yet. */
const underWay = new WeakMap<object, Promise<unknown>>()

const NOT_MADE: ServiceError = { errorCode: 'NOT_MADE', errorDesc: 'The change did not come about' }

/**
 * Changes of one kind, such as what is put into a bin, from whichever screen. From the moment on that one is sent it is
 * in doubt, until the back end has clearly answered it, or tells later on what became of it. Whoever changes the same
 * thing next settles that first, so that nothing is done twice.
 */
export function changesInDoubt<Sent extends Change>({ name, cameAbout, outlivesTheApp }: Rules<Sent>) {
  /** While the server may be at work, a "no" is asked for again. Fails as long as nobody can tell. */
  async function isMade(doubt: Doubt<Sent>): Promise<boolean> {
    let isMade = await cameAbout(doubt.sent)
    while (!isMade && Date.now() - (doubt.since ?? 0) < AT_WORK_MS) {
      await $kvServiceManager.orCancelled(new Promise((resolve) => setTimeout(resolve, AT_WORK_MS / 4)))
      isMade = await cameAbout(doubt.sent)
    }
    return isMade
  }

  return {
    /**
     * Sends a change. Where the answer stays away, the back end is asked what became of it: nothing is answered when it
     * came about, and it fails as refused when it did not. Whoever gives up waits for neither.
     */
    async make<T>(sent: Sent, change: () => Promise<T>): Promise<T | undefined> {
      const doubts = doubtsAtStore<Sent>(name, outlivesTheApp)
      const doubt = doubts.add({ sent })
      try {
        const sending = change()
        underWay.set(doubt, sending)
        const answer = await sending
        doubts.remove(doubt)
        return answer
      } catch (failure) {
        if (wasRefused(failure)) doubts.remove(doubt)
        else doubts.update(doubt, { since: Date.now() })
        if (wasRefused(failure) || wasCancelled(failure)) throw failure
        const outcome = await isMade(doubt).catch(() => undefined)
        if (outcome === undefined) throw failure
        doubts.remove(doubt)
        if (!outcome) throw NOT_MADE
      }
    },

    /** The former changes of these things that came about unanswered. Fails as long as nobody can tell of one. */
    async settle(...about: Id[]): Promise<Sent[]> {
      const doubts = doubtsAtStore<Sent>(name, outlivesTheApp)
      // The next associate may come while the former one's change is still on its way.
      const onTheirWay = doubts.about(about).flatMap((doubt) => underWay.get(doubt) ?? [])
      if (onTheirWay.length) await $kvServiceManager.orCancelled(Promise.allSettled(onTheirWay))
      const former = doubts.about(about)
      // What is known of one must not get lost while nobody can tell of another.
      const areMade = await Promise.all(former.map(isMade))
      former.forEach(doubts.remove)
      return former.filter((_, place) => areMade[place]).map(({ sent }) => sent)
    },

    /** The associate has seen to it. */
    forget(...about: Id[]) {
      const doubts = doubtsAtStore<Sent>(name, outlivesTheApp)
      doubts.about(about).forEach(doubts.remove)
    },
  }
}

/** They belong to the store, whoever works there next. */
function doubtsAtStore<Sent extends Change>(name: string, outlivesTheApp = false) {
  const { country, site } = user.getUser()
  const key = `${name}/${country}/${site}`
  const { getStorage, setStorage } = appCache().localStorage()
  const kept = appCache().get<Record<string, Doubt<Sent>[]>>(IN_DOUBT) ?? {}
  const all = (kept[key] ??= (outlivesTheApp && getStorage(key)) || [])
  appCache().add(IN_DOUBT, kept)
  const keep = () => outlivesTheApp && setStorage(key, JSON.stringify(all))

  return {
    about: (wanted: readonly Id[]) =>
      all.filter(({ sent }) => [sent.about].flat().some((one) => wanted.map(String).includes(String(one)))),

    add(doubt: Doubt<Sent>) {
      all.push(doubt)
      keep()
      return doubt
    },

    update(doubt: Doubt<Sent>, changes: Partial<Doubt<Sent>>) {
      Object.assign(doubt, changes)
      keep()
    },

    remove(doubt: Doubt<Sent>) {
      if (all.includes(doubt)) all.splice(all.indexOf(doubt), 1)
      keep()
    },
  }
}
