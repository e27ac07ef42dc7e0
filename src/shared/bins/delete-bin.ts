import { changesInDoubt } from '@/back-end/former-doubts'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone } from '@/back-end/service-error'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged, unlogged } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import { $kvModal } from '@/kit/dialogs/modal'
import type { BinSelection } from './bin-selection'
import { deletePrecount } from './precount'

/** The numbers of bins that are gone then. */
const deletedBins = changesInDoubt<{ about: string }>({
  name: 'deletedBins',
  async cameAbout({ about: sgln }) {
    return !(await orNone(unlogged(BinningServicesPublic.GetBinList, { sgln }), 500)).length
  },
})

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
    rightBtnType: 'bad',
    rightBtnAction: () => void carryOut(),
  })

  async function carryOut() {
    if (isCounted && !(await deletePrecount(bin.sgln, appSection))) return
    const { sgln } = bin
    const former = await settled(bin.bin, deletedBins, sgln)
    if (!former) return
    const say = (key: TextKey) => text(key, { '^^^': bin.bin })
    const tellRefused = () => $kvToastr.error(say('binDeleteError'), 2000)
    const make = () =>
      deletedBins.make({ about: sgln }, () =>
        logged(appSection, AisleLocationServicesPublic.ALDeleteBin, { sgln }),
      )
    if (!former.length && !(await succeeds(bin.bin, make(), tellRefused))) return
    whenDeleted()
    $kvToastr.success(say('binDeleted'), 2000)
  }
}
