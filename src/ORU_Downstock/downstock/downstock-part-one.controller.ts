/*
 * Runs the first step of working a section: each listed item is either scanned or marked as
 * missing, and the findings are then posted. Scans and taps both go through `mark`, which writes
 * the flags onto the items of the section itself. `isDone` and `nextPage` read those flags, and
 * the next screen receives the same section through `screen.params`.
 */
import { computed, shallowRef } from 'vue'
import { answerTo, unlogged } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { writtenOut } from '@/ORU_Widgets_Components/components/peripheral/label-types'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { DownstockAdapter, isSameItem, type Downstock } from '../services/adapters/downstock-adapter.service'
import { DownstockServices } from '../services/downstock.service'
import { postFindings } from './working-topstock/findings'
import { headingOf } from './working-topstock/heading'
import { loadPicture, type Picture } from './working-topstock/picture'

/** Step 1: what is listed is pulled from topstock and scanned, or reported missing. */
export function DownstockPartOneController(screen: Screen<'downstockPartOne'>) {
  // The section is an object handed over by the screen before, not part of the URL, so this state
  // cannot be opened from its address alone.
  const section = screen.params.section!
  const { items } = section
  const picture = shallowRef<Picture>({})
  // Keeps the findings from being posted again when `nextPage` runs a second time on this
  // controller.
  let isPosted = false

  screen.header(() => ({ title: text('downstockTxt') }))
  screen.on('scanned', (scanned = '') => {
    if (!$keypressValidation.alphaNumericOnly().test(scanned)) return $kvToastr.error(text('errItemLookup'))
    // A code of up to 10 characters is written out in full first, while one of 11 or more is
    // compared as it is. An empty result counts as not on the list.
    const code = scanned.length < 11 ? writtenOut(scanned) : scanned
    // `mark` does its work inside the condition: a match is flagged here, and only a code that
    // matches nothing gets the message.
    if (!code || !mark(code, { isScanned: true })) return $kvToastr.error('Please scan item on the list.')
    document.getElementById(code)?.scrollIntoView({ behavior: 'smooth', block: 'center' })
  })
  screen.onEntered(() => {
    // The first item stands for the whole section when the picture is chosen, so the list must not
    // be empty.
    const [{ topstock, session }] = items as [Downstock]
    picture.value = loadPicture({
      ...section,
      spot: topstock,
      session,
      imageTypeCode: 1,
      whenNone: 'NO TOPSTOCK IMAGE AVAILABLE.',
    })
    void describeItems()
    window.ORU_Downstock = { scanAll: () => items.forEach(({ UPC }) => mark(UPC, { isScanned: true })) }
  })
  // Drops `scanAll`, which would otherwise go on marking the items of a screen that was left.
  screen.onLeft(() => (window.ORU_Downstock = {}))

  async function describeItems() {
    // An item number can be listed more than once, and the set asks for it a single time.
    const numbers = [...new Set(items.map(({ itemNbr }) => itemNbr))]
    const details = unlogged(DownstockServices.GetItemDetails, { items: numbers })
    const answer = await answerTo(details, 'errItemDetails', { holdsScans: false })
    // Without an answer the items stay listed and can still be scanned, only without their
    // details.
    if (answer) DownstockAdapter.adaptGetItemDetails(section, answer)
  }

  /** Marks an item wherever it is listed, and tells whether it is. */
  function mark(code: string, { isScanned = false, isMissing = false }) {
    const found = items.filter((item) => isSameItem(item, code))
    // Both flags are written every time, so a scan clears an earlier "missing", and a call with
    // `{}` clears both.
    for (const item of found) Object.assign(item, { isScanned, isMissing })
    return found.length > 0
  }

  return {
    heading: headingOf(screen.params),
    section,
    picture,
    isDone: computed(() => items.every(({ isScanned, isMissing }) => isScanned || isMissing)),

    setIsMissing({ UPC }: Downstock) {
      mark(UPC, { isMissing: true })
      $kvToastr.success('Item marked as missing.', 5000, null, {
        closeHtml: 'UNDO',
        // Puts the item back to neither scanned nor missing, so it has to be dealt with again
        // before the step is done.
        onCloseClick: () => void mark(UPC, {}),
      })
    },

    nextPage() {
      // Takes away a message whose UNDO could still change an item after its finding was posted.
      $kvToastr.remove()
      if (!isPosted) postFindings(section)
      isPosted = true
      // With every item missing there is nothing to carry to the shelf, so step 2 is skipped.
      if (items.some(({ isScanned }) => isScanned)) void $stateLoader.go('downstockPartTwo', screen.params)
      else void screens.back()
    },
  }
}
