import { watch } from 'vue'
import type { Content } from '@/ORU_Mobile/core/markup'
import { openLayer } from '@/ORU_Mobile/core/overlays/layers'
import Popover from '@/ORU_Mobile/core/overlays/popover.vue'
import { screens } from '@/ORU_Mobile/core/screens/screens'

export interface PopoverOptions {
  /** A component closes the popover by its event `close`. */
  content: Content
  /** The body scrolls when this is given at all, even as false. */
  scroll?: boolean
  /** However it was closed. */
  onHidden?: () => void
}

let hide: (() => void) | undefined

/** A small panel beside what was tapped. A tap anywhere else closes it, and so does leaving the screen. */
export const $kvBasicPopover = {
  showPopOver(options: PopoverOptions, event: Event) {
    $kvBasicPopover.hidePopOver()
    const anchor = ((event.currentTarget ?? event.target) as Element).getBoundingClientRect()
    const close = () => $kvBasicPopover.hidePopOver()
    const remove = openLayer({
      component: Popover,
      props: { content: options.content, scrolls: 'scroll' in options, anchor, onClose: close },
      onPlatformBack: close,
    })
    // At once: the next screen may refuse scans from its first moment on.
    const stopWatching = watch(() => screens.front?.params, close, { flush: 'sync' })
    hide = () => {
      stopWatching()
      remove()
      options.onHidden?.()
    }
  },

  hidePopOver() {
    const hideNow = hide
    hide = undefined
    hideNow?.()
  },
}
