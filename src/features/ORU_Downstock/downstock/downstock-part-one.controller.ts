import { computed, shallowRef } from 'vue'
import { writtenOut } from '@/core/device/label-types'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, unlogged } from '@/kit/ask-back-end'
import { patterns } from '@/kit/fields/patterns'
import {
  DownstockAdapter,
  isSameItem,
  upcOf,
  type Downstock,
} from '../services/adapters/downstock-adapter.service'
import { DownstockServices } from '../services/downstock.service'
import { postFindings } from './working-topstock/findings'
import { headingOf } from './working-topstock/heading'
import { loadPicture, type Picture } from './working-topstock/picture'

/** Step 1: the associate pulls the listed items from topstock, and scans each one or marks it as missing. */
export function DownstockPartOneController(screen: Screen<'downstockPartOne'>) {
  const section = screen.params.section!
  const { items } = section
  const picture = shallowRef<Picture>({})
  let isPosted = false

  screen.header(() => ({ title: text('downstockTxt') }))
  screen.on('scanned', (scanned = '') => {
    if (!patterns.alphaNumericOnly.test(scanned)) return $kvToastr.error(text('errItemLookup'))
    // Some scanners read a UPC-A barcode as EAN-13, which adds a leading zero.
    const item =
      listed(scanned.length < 11 ? writtenOut(scanned) : scanned) ??
      listed(scanned.replace(/^0(?=\d{11}$)/, ''))
    if (!item) return $kvToastr.error('Please scan item on the list.')
    mark(item, { isScanned: true })
    bringToMiddle(document.getElementById(upcOf(item)))
  })
  screen.onEntered(() => {
    isPosted = false
    const [{ topstock, session }] = items as [Downstock]
    picture.value = loadPicture({
      ...section,
      spot: topstock,
      session,
      imageTypeCode: 1,
      whenNone: 'NO TOPSTOCK IMAGE AVAILABLE.',
    })
    void describeItems()
    window.ORU_Downstock = { scanAll: () => items.forEach((item) => mark(item, { isScanned: true })) }
  })
  screen.onLeft(() => {
    window.ORU_Downstock = {}
    // "UNDO" works only on this screen. Messages about sent findings stay.
    if (!isPosted) $kvToastr.remove()
  })

  async function describeItems() {
    const numbers = [...new Set(items.map(({ itemNbr }) => itemNbr))]
    const details = unlogged(DownstockServices.GetItemDetails, { items: numbers })
    const answer = await answerTo(details, 'errItemDetails', { holdsScans: false })
    if (answer) DownstockAdapter.adaptGetItemDetails(section, answer)
  }

  const listed = (code = '') => items.find((item) => isSameItem(item, code))

  /** An item may be listed several times, and all its rows are marked together. */
  function mark({ UPC }: Downstock, { isScanned = false, isMissing = false }) {
    for (const item of items) if (isSameItem(item, UPC)) Object.assign(item, { isScanned, isMissing })
  }

  return {
    heading: headingOf(screen.params),
    section,
    picture,
    isDone: computed(() => items.every(({ isScanned, isMissing }) => isScanned || isMissing)),

    setIsMissing(item: Downstock) {
      mark(item, { isMissing: true })
      $kvToastr.success('Item marked as missing.', 5000, null, {
        closeHtml: 'UNDO',
        onCloseClick: () => mark(item, {}),
      })
    },

    nextPage() {
      $kvToastr.remove()
      if (!isPosted) postFindings(screen.params.deptNbr ?? '', section)
      isPosted = true
      if (items.some(({ isScanned }) => isScanned)) void $stateLoader.go('downstockPartTwo', screen.params)
      else void screens.back()
    },
  }
}

/** Scrolls the item to the middle of the list, clear of the picture. Old web views can't do that by themselves. */
function bringToMiddle(item: HTMLElement | null) {
  const list = item?.closest('.scroll')
  if (!list) return
  const middleOf = (element: Element) => {
    const { top, height } = element.getBoundingClientRect()
    return top + height / 2
  }
  list.scrollTop += middleOf(item!) - middleOf(list)
}
