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

/** One named screen, as its feature's module registers it. */
export interface StateDefinition {
  state: PlaceName
  config: {
    /** The address: a path, and after "?" the parameters that it carries, joined by "&". */
    url: string
    /** Parameters that are handed over live and never stand in the address. */
    params?: readonly string[]
    /** False: the screen is built anew on every visit. */
    cache?: boolean
    /** Opening it ends the way back: there is nothing behind home. */
    home?: boolean
    /** Opening it leads back to the one that lies further back, with all that was done on it. */
    isOnlyOne?: boolean
    /** Covered screens are built anew when the associate returns to them from here. */
    startsAfresh?: boolean
    /**
     * Where the work begins that this screen goes on with. By a link, say, nothing is handed over live to go on with, and
     * that screen of the same feature opens instead.
     */
    beginsAt?: PlaceName
    /** The inner view of the parent's page that a child state fills. */
    view?: string
    page: Component
    controller: (screen: Screen<any>) => object | void
  }
}

export interface HeaderAction {
  /** Read aloud, and the name by which tests find the button. */
  label: string
  icon: string
  onTap: (event: Event) => void
  disabled?: boolean
}

/** What the header shows while a screen is in front. */
export interface Header {
  title?: string
  /** False hides the back button, a function takes the place of one step back. */
  back?: boolean | (() => void)
  /** Only the keys lead back. */
  hidesBack?: boolean
  /** The way back closes what the associate looks at. */
  isClosing?: boolean
  backDisabled?: boolean
  menu?: boolean
  menuDisabled?: boolean
  actions?: HeaderAction[]
}

/** A screen by name, with what it is given. */
export interface Place {
  state: PlaceName
  params: Params
}

/** True lets the associate go, false keeps them here, a target leads elsewhere. */
export type Verdict = boolean | { state: PlaceName; params?: Given<PlaceName> }

/** What the associate has begun on a screen. */
interface UnfinishedWork {
  /** Whether something would be lost, or others wait for what the screen holds. */
  isThere: () => boolean
  /** Lets the associate, who wants to get there, decide whether the screen may end. Without it, it ends at once. */
  ask?: (to: Place) => Verdict | Promise<Verdict>
  /** Gives back what the screen holds, such as a lock. Nobody else is signed in before it has ended. */
  undo?: () => unknown
}

/** Closes what lies open on the page, and answers whether there was something. */
type Close = () => boolean

type Hook = 'beforeEnter' | 'entered' | 'left' | 'destroyed'

/** The view model that a controller returns, as its page sees it. */
export type Vm<C extends (...args: any[]) => any> = Reactive<ReturnType<C>>

let lastId = 0

/** A living screen, as its controller knows it. */
export class Screen<Name extends PlaceName = PlaceName> {
  readonly id = ++lastId
  readonly vm: object
  readonly params: ParamsOf<Name>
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

  /** Derived anew whenever something that it reads changes. Call it once, while the controller runs. */
  header(describe: () => Header) {
    this.describe = describe
  }

  get currentHeader(): Header {
    return this.described.value
  }

  /** Each time the screen comes to the front, before it shows. */
  onBeforeEnter(run: () => void) {
    this.add('beforeEnter', run)
  }

  /** Each time the screen has come to the front. */
  onEntered(run: () => void) {
    this.add('entered', run)
  }

  /**
   * Says what can be unfinished here. It counts whichever way the screen ends: back, home, a start afresh, another task
   * from the menu or a link, the next associate, also while other screens cover it. What the screen itself opens over
   * it is no end.
   */
  unfinished(work: UnfinishedWork) {
    this.work = work
  }

  get isUnfinished() {
    return !!this.work?.isThere()
  }

  /** Each time another screen has taken the front. */
  onLeft(run: () => void) {
    this.add('left', run)
  }

  /** For what lies open on its page, such as a filter: the way back closes that first. */
  onBack(close: Close) {
    this.closes.add(close)
    if (getCurrentScope()) onScopeDispose(() => this.closes.delete(close))
  }

  onDestroyed(run: () => void) {
    this.add('destroyed', run)
  }

  /** A component may end before its screen, and what it wanted to hear ends with it. */
  private add(hook: Hook, run: () => void) {
    const hooks = this.hooks[hook]
    hooks.push(run)
    if (getCurrentScope() && getCurrentScope() !== this.scope)
      onScopeDispose(() => hooks.includes(run) && hooks.splice(hooks.indexOf(run), 1))
  }

  /** Listens while the screen lives: to scans and keys in front only, to news always. */
  on<N extends EventName>(name: N, listener: Listener<N>) {
    const heard: Listener<N> = isForTheScreenInFront(name)
      ? (...values) => {
          if (this.inFront) listener(...values)
        }
      : listener
    const stop = on(name, heard)
    this.onDestroyed(stop)
    if (getCurrentScope()) onScopeDispose(stop)
  }

  // What follows is for the screen history alone.

  /** While it asks, one answer serves every further wish. */
  judge(to: Place): Promise<Verdict> {
    return (this.question ??= this.ask(to).finally(() => (this.question = undefined)))
  }

  private async ask(to: Place): Promise<Verdict> {
    return this.isUnfinished && this.work?.ask ? this.work.ask(to) : true
  }

  closeOne = () => [...this.closes].some((close) => close())

  /** Once: the screen ends by this. */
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
