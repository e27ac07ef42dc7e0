import { effectScope, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { hardwareKey } from '../device/hardware-key'
import { scanner } from '../device/scanner'
import { on } from '../events'
import { front } from '../screens/history'

/**
 * Something over the screen: a dialog, a menu, a popover, a search bar, the wait for an answer. Whoever opens one
 * says how it behaves, and need not see to it: it goes with its screen, answers the back key or refuses it, and
 * holds scans until it has closed.
 */
export interface Layer {
  component: Component
  props: object
  /** False lets scans through to the screen. */
  holdsScans?: boolean
  /** No other screen ends it. */
  stays?: boolean
  /** It lies over the header only: the screen goes on taking its taps. */
  overHeader?: boolean
  /** What can be done stands at its foot, which no message may cover. */
  actsAtFoot?: boolean
  /** The associate has to wait: there is nothing to answer. */
  isWait?: boolean
  /** And nothing to go back from: something is being changed. */
  isChange?: boolean
  /** Nothing that opens later lies over it. */
  coversAll?: boolean
  /** How long it still covers what is under it while it fades, in milliseconds. */
  fade?: number
  /** However it was closed. */
  onClosed?: () => void
}

export interface OpenLayer extends Layer {
  readonly id: number
  isClosed: boolean
  /** Where it was first seen, it belongs: what opens on the way to another screen is for that one. */
  isSeen: boolean
  close: () => void
  /** Runs what an answer starts, which has the last word on scans, and closes unless that says false. */
  answer: (act: () => boolean) => void
}

/** From the lowest to the one on top, with those that still fade. */
export const layers = shallowReactive<OpenLayer[]>([])
/** What the app waits for. A wait and a layer lie over each other as they were opened. */
export const waits = shallowReactive<OpenLayer[]>([])
/** The wait that has ended just now. */
const endedWait = shallowRef<OpenLayer>()
let lastId = 0

/** Shows a layer on top. */
export function openLayer(layer: Layer): OpenLayer {
  const hold = () => (layer.holdsScans === false ? () => {} : scanner.hold())
  let release = hold()
  const open = shallowReactive<OpenLayer>({
    ...layer,
    id: ++lastId,
    isClosed: false,
    isSeen: false,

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

/** At once, because the next screen has its own word on scans. Whoever opens a layer may end before it. */
const whenLeft = (leave: () => void) => effectScope(true).run(() => watch(front, leave, { flush: 'sync' }))!

/** What the associate can answer or use. */
export const openDialogs = () => layers.filter(({ isClosed }) => !isClosed)

/** What lies over all else. */
export function topLayer(): OpenLayer | undefined {
  const last = waits.find(({ coversAll }) => coversAll)
  if (last) return last
  const [wait] = waits.slice(-1)
  const [dialog] = openDialogs().slice(-1)
  return wait && !(dialog && dialog.id > wait.id) ? wait : dialog
}

/** One press of a back key closes one layer, and never the screen below as well. Only what is being read can be left. */
hardwareKey.isTaken = () =>
  openDialogs().length > 0 || waits.some(({ isChange, isClosed }) => isChange && !isClosed)

/**
 * What the associate sees on top. A wait that has ended shows for a moment longer: one that follows at once goes on
 * in its place, and nothing is drawn anew.
 */
export const topInSight = () => topLayer() ?? endedWait.value

function showForAMoment(wait: OpenLayer) {
  endedWait.value = wait
  setTimeout(() => {
    if (endedWait.value === wait) endedWait.value = undefined
  })
}

/** Closes what the former associate has left. */
export const closeLayers = () => [...layers, ...waits].forEach((layer) => layer.isSeen && layer.close())

export const closeWaits = () => [...waits].forEach((wait) => wait.close())

on('backKeyPressedModal', () => {
  const top = topLayer()
  if (top && !top.isWait) top.close()
})
