import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import type { BinSelection } from './bin-selection'
import { deletePrecount } from './precount'

interface Deletion {
  appSection: string
  /** Ahead of the annual inventory: that count goes, too. */
  isCounted: boolean
  whenDeleted: () => void
}

/** Asks before a bin is deleted. */
export function deleteBin(bin: BinSelection, { appSection, isCounted, whenDeleted }: Deletion) {
  $kvModal.start({
    ...(isCounted
      ? {
          title: text('preCountedBin'),
          content: markup`${text('precountedBinTitle')}<br><br>${text('bkrmPrecountBinDelete')}`,
        }
      : { title: text('deleteBin'), content: text('confirmDeleteText', { '^^^': bin.bin }) }),
    hasTwoButtons: true,
    rightBtnText: text('deleteText').toUpperCase(),
    rightBtnAction: () => void carryOut(),
  })

  async function carryOut() {
    if (isCounted && !(await deletePrecount(bin.sgln, appSection))) return
    const deletion = logged(appSection, AisleLocationServicesPublic.ALDeleteBin, { sgln: bin.sgln })
    const tell = (key: TextKey) => $kvToastr.success(text(key, { '^^^': bin.bin }), 2000)
    if (!(await succeeds(bin.bin, deletion, () => tell('binDeleteError')))) return
    whenDeleted()
    tell('binDeleted')
  }
}
