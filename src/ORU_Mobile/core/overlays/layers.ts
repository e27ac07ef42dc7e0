import { shallowReactive, type Component } from 'vue'
import { on } from '../events'

/** Something over the screen that takes its taps until it closes: a dialog, a menu, a popover. */
export interface Layer {
  component: Component
  props: object
  /** It lies over the header only: the screen goes on taking its taps. */
  overHeader?: boolean
  /** The platform's back button. */
  onPlatformBack?: () => void
  /** The back key, while the keys are in modal mode. */
  onBackKey?: () => void
}

/** From the lowest to the one on top. */
export const layers = shallowReactive<(Layer & { id: number })[]>([])
let lastId = 0

/** Shows a layer on top, until the returned function is called. */
export function openLayer(layer: Layer): () => void {
  const id = ++lastId
  layers.push({ ...layer, id })
  return () => {
    const index = layers.findIndex((open) => open.id === id)
    if (index >= 0) layers.splice(index, 1)
  }
}

/** Closes them all, each as its back key would. */
export function closeLayers() {
  for (const { onPlatformBack, onBackKey } of [...layers].reverse()) (onPlatformBack ?? onBackKey)?.()
}

/** The highest one that answers the back key: one press closes one layer. */
export const topForBackKey = () => [...layers].reverse().find((layer) => layer.onBackKey)

on('backKeyPressedModal', () => topForBackKey()?.onBackKey?.())
