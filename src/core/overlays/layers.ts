import { effectScope, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { hardwareKey } from '../device/hardware-key'
import { scanner } from '../device/scanner'
import { on } from '../events'
import { front } from '../screens/history'

/**
 * Something over the screen: a dialog, a menu, a popover, a search bar, or a "wait", which covers the screen while the
 * app waits for an answer. Unless its options say otherwise, a layer closes when the associate leaves the screen, and
 * holds scans until it has closed. The back key closes a layer, but not a wait.
 */
export interface Layer {
  component: Component
  props: object
  /** False lets scans through to the screen. */
  holdsScans?: boolean
  /** It stays open when the associate leaves the screen. */
  stays?: boolean
  /** It covers only the header. The screen can still be tapped. */
  overHeader?: boolean
  /** Its buttons are at the bottom of the screen, where messages must not cover them. */
  actsAtFoot?: boolean
  /** It only shows that the app is waiting. The associate has nothing to answer. */
  isWait?: boolean
  /** For a wait: something is being changed, so the back key does nothing. */
  isChange?: boolean
  /** It stays on top, even of layers that open later. */
  coversAll?: boolean
  /** How long it takes to fade out, in milliseconds. It still covers the page during that time. */
  fade?: number
  /** Runs after the layer has closed, whatever closed it. */
  onClosed?: () => void
}

export interface OpenLayer extends Layer {
  readonly id: number
  isClosed: boolean
  /** False in the first moment. If the screen changes in that moment, the layer belongs to the new screen. */
  isSeen: boolean
  /** A tap has opened it. Otherwise the associate may be about to tap something else. */
  readonly isAsked: boolean
  close: () => void
  /**
   * Runs the action of a button, and closes the layer unless the action returns false. The layer stops holding scans
   * before the action, because that could undo a `scanner.disable()` in the action.
   */
  answer: (act: () => boolean) => void
}

/** All layers except waits, the top one last. Layers that are fading out are still among them. */
export const layers = shallowReactive<OpenLayer[]>([])
/** All waits, the newest last. Of a wait and another layer, the one that was opened later is on top. */
export const waits = shallowReactive<OpenLayer[]>([])
/** The wait that has ended just now. */
const endedWait = shallowRef<OpenLayer>()
let lastId = 0
let isTapping = false

/** Layers that open directly after this were asked for. */
export function beginTap() {
  isTapping = true
  setTimeout(() => (isTapping = false))
}

/** Shows a layer on top. */
export function openLayer(layer: Layer): OpenLayer {
  const hold = () => (layer.holdsScans === false ? () => {} : scanner.hold())
  let release = hold()
  const open = shallowReactive<OpenLayer>({
    ...layer,
    id: ++lastId,
    isClosed: false,
    isSeen: false,
    isAsked: isTapping,

    close() {
      if (open.isClosed) return
      open.isClosed = true
      forgetScreen()
      release()
      if (layer.fade) setTimeout(remove, layer.fade)
      else remove()
      if (layer.isWait) showForAMoment(open)
      else hardwareKey.resume()
      layer.onClosed?.()
    },

    answer(act) {
      release()
      let isDone = true
      try {
        isDone = act()
      } finally {
        if (isDone) open.close()
        else if (!open.isClosed) release = hold()
      }
    },
  })
  const stack = layer.isWait ? waits : layers
  const remove = () => stack.includes(open) && stack.splice(stack.indexOf(open), 1)
  const forgetScreen = layer.stays ? () => {} : whenLeft(() => open.isSeen && open.close())
  stack.push(open)
  setTimeout(() => (open.isSeen = true))
  return open
}

/**
 * Runs `leave` when the screen is left, before the next screen can enable or disable the scanner. The scope is
 * detached, because the component that opened the layer may be removed before the layer closes.
 */
const whenLeft = (leave: () => void) => effectScope(true).run(() => watch(front, leave, { flush: 'sync' }))!

/** The open layers that the associate can answer or use. */
export const openDialogs = () => layers.filter(({ isClosed }) => !isClosed)

/** The layer or wait that covers all others. */
export function topLayer(): OpenLayer | undefined {
  const last = waits.find(({ coversAll }) => coversAll)
  if (last) return last
  const [wait] = waits.slice(-1)
  const [dialog] = openDialogs().slice(-1)
  return wait && !(dialog && dialog.id > wait.id) ? wait : dialog
}

/**
 * A press of the back key closes one layer, and must not leave the screen below as well. While a change is under way,
 * it does nothing. While the app only reads, the associate can leave the screen.
 */
hardwareKey.isTaken = () =>
  openDialogs().length > 0 || waits.some(({ isChange, isClosed }) => isChange && !isClosed)

/**
 * What the associate sees on top. A wait that has ended is still shown for a moment. If another wait follows at once,
 * it takes over without a flicker.
 */
export const topInSight = () => topLayer() ?? endedWait.value

function showForAMoment(wait: OpenLayer) {
  endedWait.value = wait
  setTimeout(() => {
    if (endedWait.value === wait) endedWait.value = undefined
  })
}

/** Closes all layers, except those that have opened just now. */
export const closeLayers = () => [...layers, ...waits].forEach((layer) => layer.isSeen && layer.close())

export const closeWaits = () => [...waits].forEach((wait) => wait.close())

on('backKeyPressedModal', () => {
  const top = topLayer()
  if (top && !top.isWait) top.close()
})
