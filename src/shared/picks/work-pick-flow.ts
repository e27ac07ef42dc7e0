import { reactive, shallowReactive } from 'vue'
import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import type { ShownQuantity } from '@/core/formats/quantity'
import { openLayer } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { oneAtATime } from '@/kit/one-at-a-time'
import { quantityToPick, type PickableItem } from './pickable-item'
import WorkPick from './work-pick.vue'

interface WorkPickOptions {
  item: PickableItem
  /** Stands behind the title. */
  bin?: string
  /** How many are offered. */
  quantity: ShownQuantity
  /** Works the pick, tells how that went, and answers whether the item is done with: its popup closes then. */
  pick: (quantity: number) => Promise<boolean>
}

const PAUSE_MS = 200

/** The first one is on screen, the others wait behind it. */
const queue = shallowReactive<WorkPickOptions[]>([])
let isLeft = () => true
let pause: number | undefined

/** Asks for each item how many are taken out of the bin, one item after the other. The queue goes with its screen. */
export const $workPickFlow = {
  start(options: WorkPickOptions) {
    if (isLeft()) {
      window.clearTimeout(pause)
      queue.length = 0
      isLeft = screens.whetherLeft()
    }
    queue.push(options)
    if (queue.length === 1) open()
  },
}

function open() {
  const { item, bin = '', quantity, pick } = queue[0]!
  const title = text('pickText') + bin
  const entered = reactive({ quantity })
  let pressed: string | undefined

  const work = oneAtATime(async () => {
    const wanted = quantityToPick(entered)
    if (!wanted || !(await pick(wanted))) return
    pressed = text('pickText')
    popup.close()
  })

  const popup = openLayer({
    component: WorkPick,
    props: { title, item, entered, queue, onPick: work, onCancel: cancel, onClose: () => popup.close() },
    actsAtFoot: true,
    onClosed() {
      log(title, pressed)
      queue.shift()
      // The pause lets the associate see that the next one is another item.
      if (queue.length) pause = window.setTimeout(openNext, PAUSE_MS)
    },
  })

  function cancel() {
    pressed = text('cancel')
    popup.close()
  }
}

function openNext() {
  if (isLeft()) queue.length = 0
  else open()
}

const log = (title: string, buttonText?: string) =>
  LoggingServices.LogEvent({
    appSection: 'Widgets and Components',
    title,
    buttonText,
    version: appScope.appVersionWidgetsComponents,
    backState: screens.behind?.state,
  })
