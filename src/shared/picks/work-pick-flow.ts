import { reactive, shallowReactive } from 'vue'
import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import type { ShownQuantity } from '@/core/formats/quantity'
import { openLayer } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { oneAtATime } from '@/kit/one-at-a-time'
import { hasRefusedQuantity } from '../items/refused-quantity'
import { quantityToPick, type PickableItem } from './pickable-item'
import WorkPick from './work-pick.vue'

interface WorkPickOptions {
  item: PickableItem
  /** Shown after the title. */
  bin?: string
  /** The offered quantity. */
  quantity: ShownQuantity
  /**
   * Makes the pick and tells the associate the result. Resolves to true if the item is done, which closes its popup.
   */
  pick: (quantity: number) => Promise<boolean>
}

const PAUSE_MS = 200

/** The first item is on the screen, the others wait. */
const queue = shallowReactive<WorkPickOptions[]>([])
let isLeft = () => true
let pause: number | undefined

/** Asks for the quantity to take out of a bin, one item after the other. Leaving the screen ends the queue. */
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
  const entered = reactive({ upc: item.upc, quantity })
  let pressed: string | undefined

  const work = oneAtATime(async () => {
    if (await hasRefusedQuantity([{ item: entered }])) return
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
      // A short pause shows the associate that the next popup is for another item.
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
