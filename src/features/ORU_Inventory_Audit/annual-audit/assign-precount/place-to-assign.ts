/*
 * Returns a handler that takes the place an associate picked and shows a popup bound to one
 * reactive wish; OK then sends the place and the wish to the item screen. The wish outlives a
 * single popup, so an item choice carries over to the next place. The comments are kept just while
 * the same location comes back.
 */
import { reactive } from 'vue'
import type { NodeLocation } from '@/back-end/operations/store'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { showPopup } from '@/kit/dialogs/popup'
import { openAuditScreen } from '../../common/render-time'
import AnnualAuditSelectPrecountPopup from './annual-audit-select-precount-popup.vue'
import type { PrecountWish } from './assignment'

/** Asks what to precount at a place, then opens the screen that collects its items. */
export function placeToAssign({ params: { fixtureType } }: Screen<'annualPrecountScanAisle'>) {
  const isWhole = fixtureType?.toUpperCase() === 'ACTIONALLEY'
  const wish = reactive<PrecountWish>({ itemChoice: isWhole ? 'EntireSection' : undefined, comments: '' })
  /** The location for which the associate typed the note. Another place starts with an empty note. */
  let noted: string | undefined

  return ({ sgln: location, locationName: name, legacyId: id }: NodeLocation) => {
    // This comparison must come before noted is overwritten. Picking A, then A again keeps the
    // note; picking B clears it.
    if (noted !== location) wish.comments = ''
    noted = location
    void showPopup({
      holdsScans: true,
      title: text('scannedAisleSelectionTxt'),
      contents: [{ component: AnnualAuditSelectPrecountPopup, props: { wish, isWhole } }],
      buttons: [
        { text: text('cancel').toUpperCase(), onTap: () => (wish.comments = '') },
        {
          text: text('okText').toUpperCase(),
          isDisabled: () => !wish.itemChoice,
          onTap() {
            // Reads the values out of the reactive wish at the tap, so a later edit for another
            // place cannot change what the opened screen was given.
            const { itemChoice, comments } = wish
            const place = { type: 'SF', location, name, id, itemChoice: itemChoice!, comments } as const
            void openAuditScreen('annualPrecountScanItem', { fixtureType, place })
          },
        },
      ],
    })
  }
}
