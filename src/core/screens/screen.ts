import {
  computed,
  effectScope,
  getCurrentScope,
  onScopeDispose,
  reactive,
  shallowReactive,
  type Component,
  type EffectScope,
  type Reactive,
} from 'vue'
import { isForTheScreenInFront, on, type EventName, type Listener } from '../events'
import { $oruLoading } from '../overlays/loading'
import type { Given, ParamsOf, PlaceName } from './place'

export type Params = Record<string, any>

/** The definition of a screen, as its feature registers it. */
export interface StateDefinition {
  state: PlaceName
  config: {
    /** The address: a path, and after "?" the parameters that it carries, joined by "&". */
    url: string
    /** The names of the records that are handed over as live objects, and not in the address. */
    params?: readonly string[]
    /**
     * False: the screen is built anew on every visit. "always": it is kept until the associate goes back from it, also
     * where other covered screens end. Forms need this: built anew, they would show their first values again. Once a
     * form is handed in, its older copies leave the history.
     */
    cache?: boolean | 'always'
    /** What a form is filled in for, such as an item's number. Without it, forms with the same address are copies. */
    isAbout?: (params: any) => unknown
    /** Opening this screen empties the history: the associate can't go back from it. */
    home?: boolean
    /** This screen is never open twice. Opening it again leads back to it, with everything that was done there. */
    isOnlyOne?: boolean
    /** Opening this screen ends the covered ones, except forms. They are built anew when the associate goes back to them. */
    startsAfresh?: boolean
    /**
     * For a screen that continues the work of another one. If it is opened without the live record that it needs, or
     * without any parameter if it needs none, the screen that is named here opens instead.
     */
    beginsAt?: PlaceName
    /** For a child screen: the name of the `InnerView` in its parent's page. */
    view?: string
    page: Component
    controller: (screen: Screen<any>) => object | void
  }
}

export interface HeaderAction {
  /** The name of the button for screen readers and tests. */
  label: string
  icon: string
  onTap: (event: Event) => void
}

/** What the header shows while a screen is in front. */
export interface Header {
  title?: string
  /** False hides the back button. A function runs instead of the usual step back. */
  back?: boolean | (() => void)
  /** Hides the back button, but the back keys of the device still work. */
  hidesBack?: boolean
  /** Shows the back button as a cross that closes the screen. */
  isClosing?: boolean
  menu?: boolean
  actions?: HeaderAction[]
}

/** The name of a screen, with its parameters. */
export interface Place {
  state: PlaceName
  params: Params
}

/** Whether the associate may leave a screen. Instead of yes or no, it can name another screen to open. */
export type Verdict = boolean | { state: PlaceName; params?: Given<PlaceName> }

/** Work that the associate has begun on a screen but not finished. */
interface UnfinishedWork {
  /** Whether there is unfinished work now: an entry that would be lost, or a lock that keeps colleagues waiting. */
  isThere: () => boolean
  /** Asks the associate, who wants to go to `to`, whether the screen may end. Without `ask`, it ends at once. */
  ask?: (to: Place) => Verdict | Promise<Verdict>
  /** Gives back what the screen holds, such as a lock. The next associate is signed in only after that. */
  undo?: () => unknown
}

/** Closes something on the page, such as a filter. Returns false if it was not open. */
type Close = () => boolean

type Hook = 'beforeEnter' | 'entered' | 'left' | 'destroyed'

/** The view model that a controller returns, as its page sees it. */
export type Vm<C extends (...args: any[]) => any> = Reactive<ReturnType<C>>

let lastId = 0

/** A screen that is alive: in front, or covered by others. Its controller is given this object. */
export class Screen<Name extends PlaceName = PlaceName> {
  readonly id = ++lastId
  readonly vm: object
  readonly params: ParamsOf<Name>
  /** Whether the associate has scanned, typed or tapped something here. */
  isUsed = false
  private work: UnfinishedWork | undefined
  private question: Promise<Verdict> | undefined
  private readonly hooks: Record<Hook, (() => void)[]> = {
    beforeEnter: [],
    entered: [],
    left: [],
    destroyed: [],
  }
  private readonly scope: EffectScope = effectScope(true)
  private readonly closes = new Set<Close>()
  private describe: () => Header = () => ({})
  private readonly described = this.scope.run(() => computed(() => this.describe()))!
  private readonly condition = shallowReactive({ inFront: false })

  constructor(
    readonly definition: StateDefinition,
    params: Params,
  ) {
    this.params = reactive(params) as ParamsOf<Name>
    this.vm = reactive(this.scope.run(() => definition.config.controller(this as Screen)) ?? {})
  }

  get state() {
    return this.definition.state as Name
  }

  get inFront() {
    return this.condition.inFront
  }

  /** Sets what the header shows. `describe` runs again when a value in it changes. Call this in the controller. */
  header(describe: () => Header) {
    this.describe = describe
  }

  get currentHeader(): Header {
    return this.described.value
  }

  /** Runs each time the screen comes to the front, before it is visible. */
  onBeforeEnter(run: () => void) {
    this.add('beforeEnter', run)
  }

  /** Runs each time the screen has come to the front. */
  onEntered(run: () => void) {
    this.add('entered', run)
  }

  /**
   * Declares the unfinished work of this screen. It counts whichever way the screen ends: by going back, by another
   * task from the menu or a link, or when the next associate signs in. That also holds while other screens cover it.
   * Opening a screen on top of this one does not end it.
   */
  unfinished(work: UnfinishedWork) {
    this.work = work
  }

  get isUnfinished() {
    return !!this.work?.isThere()
  }

  /** Whether the associate is asked before the screen ends. */
  get asks() {
    return this.isUnfinished && !!this.work?.ask
  }

  /** Runs each time another screen has come to the front in place of this one. */
  onLeft(run: () => void) {
    this.add('left', run)
  }

  /** For something that can be open on the page, such as a filter: going back closes it first, and not the screen. */
  onBack(close: Close) {
    this.closes.add(close)
    if (getCurrentScope()) onScopeDispose(() => this.closes.delete(close))
  }

  onDestroyed(run: () => void) {
    this.add('destroyed', run)
  }

  /** Adds a callback. If a component of the page adds it, the callback is removed together with the component. */
  private add(hook: Hook, run: () => void) {
    const hooks = this.hooks[hook]
    hooks.push(run)
    if (getCurrentScope() && getCurrentScope() !== this.scope)
      onScopeDispose(() => hooks.includes(run) && hooks.splice(hooks.indexOf(run), 1))
  }

  /** Listens to an event as long as the screen is alive. Scans and keys are only heard while it is in front. */
  on<N extends EventName>(name: N, listener: Listener<N>) {
    const heard: Listener<N> = isForTheScreenInFront(name)
      ? (...values) => {
          if (!this.inFront) return
          this.isUsed = true
          listener(...values)
        }
      : listener
    const stop = on(name, heard)
    this.onDestroyed(stop)
    if (getCurrentScope()) onScopeDispose(stop)
  }

  // Only `screens.ts` uses the methods below.

  /** Asks whether the screen may end. Further calls wait for the same answer, so the associate is asked only once. */
  judge(to: Place): Promise<Verdict> {
    return (this.question ??= this.ask(to).finally(() => (this.question = undefined)))
  }

  private async ask(to: Place): Promise<Verdict> {
    return this.isUnfinished && this.work?.ask ? this.work.ask(to) : true
  }

  closeOne = () => [...this.closes].some((close) => close())

  /** Gives back what the screen holds, such as a lock. This happens only once. */
  letGo() {
    const { work } = this
    this.work = undefined
    const undoing = work?.isThere() && work.undo?.()
    if (undoing instanceof Promise) void $oruLoading.quietly(undoing)
  }

  tell(hook: Hook) {
    if (hook === 'beforeEnter') this.condition.inFront = true
    for (const run of [...this.hooks[hook]]) {
      try {
        run()
      } catch (error) {
        console.error(`${this.state}: ${hook} failed`, error)
      }
    }
  }

  cover() {
    this.condition.inFront = false
    this.question = undefined
  }

  end() {
    this.cover()
    this.letGo()
    this.tell('destroyed')
    this.scope.stop()
  }
}
