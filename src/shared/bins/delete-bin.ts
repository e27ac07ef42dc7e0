import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone } from '@/back-end/service-error'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged, unlogged } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import type { BinSelection } from './bin-selection'
import { forgetBinned } from './binned'
import { deletePrecount } from './precount'

/** By their numbers, and whether they are still there. */
const deletedBins = changesInDoubt<Change & { about: string }>({
  name: 'deletedBins',
  async now({ about: sgln }) {
    return (await orNone(unlogged(BinningServicesPublic.GetBinList, { sgln }), 500)).length > 0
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
    const former = await settled(deletedBins, sgln)
    if (!former) return
    const say = (key: TextKey) => text(key, { '^^^': bin.bin })
    const tellRefused = () => $kvToastr.error(say('binDeleteError'), 2000)
    const name = `${text('deleteBin')} ${bin.bin}`
    const make = () =>
      deletedBins.make({ about: sgln, name, before: true, after: false }, () =>
        logged(appSection, AisleLocationServicesPublic.ALDeleteBin, { sgln }),
      )
    if (!former.length && !(await succeeds(repeatable(name), make(), tellRefused))) return
    forgetBinned(bin)
    whenDeleted()
    $kvToastr.success(say('binDeleted'), 2000)
  }
}
