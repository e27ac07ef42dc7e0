import type { Content } from '@/core/markup'
import { openLayer, type OpenLayer } from '@/core/overlays/layers'
import Popover from './popover.vue'

interface PopoverOptions {
  /** A component closes the popover by its event `close`. */
  content: Content
  /** The body scrolls when this is given at all, even as false. */
  scroll?: boolean
  /** Refuses scans while the popover is open. */
  holdsScans?: boolean
}

let popover: OpenLayer | undefined

/** A small panel beside the tapped element. A tap anywhere else closes it. */
export const $kvBasicPopover = {
  showPopOver({ content, holdsScans = false, ...look }: PopoverOptions, event: Event) {
    popover?.close()
    const anchor = ((event.currentTarget ?? event.target) as Element).getBoundingClientRect()
    const onClose = $kvBasicPopover.hidePopOver
    popover = openLayer({
      component: Popover,
      props: { content, scrolls: 'scroll' in look, anchor, onClose },
      holdsScans,
    })
  },

  hidePopOver() {
    popover?.close()
  },
}
