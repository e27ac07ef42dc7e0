import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import { isStillTrue } from '@/kit/still-true'
import type { BinSelection, ListedBin } from './bin-selection'
import { forgetBinned } from './binned'
import { findBin } from './find-bins'
import { askToDeletePrecount, deletePrecount, isPrecounted } from './precount'

/** Bins whose deletion got no reply. `about` is the location number. */
const deletedBins = changesInDoubt<Change & { about: string }>({
  name: 'deletedBins',
  now: async ({ about: sgln }) => (await findBin(sgln)).length > 0,
})

interface Deletion {
  appSection: string
  /** The bin was counted ahead of the annual inventory. That count is deleted, too. */
  isCounted: boolean
  /** Whether the list shows the number of items in each bin. */
  tellsContent: boolean
  /** Updates the bin in the list, or removes it if there is no new state. */
  relist: (now?: readonly ListedBin[]) => Promise<void>
}

/** Asks the associate, then deletes the bin. */
export function deleteBin(bin: BinSelection, { appSection, isCounted, tellsContent, relist }: Deletion) {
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
    const { sgln } = bin
    // Precounts may have begun since the associate signed in.
    const counting = isCounted || isPrecounted(sgln, appSection)
    const former = await settled(deletedBins, sgln)
    if (!former || (!former.length && !(await isAsListed()))) return
    const isCountedNow = await counting
    if (isCountedNow === undefined) return
    if (isCountedNow && !isCounted && !(await askToDeletePrecount('bkrmPrecountBinDelete'))) return
    if (isCountedNow && !(await deletePrecount(sgln, appSection))) return
    const name = `${text('deleteBin')} ${bin.bin}`
    const make = () =>
      deletedBins.make({ about: sgln, name, before: true, after: false }, () =>
        logged(appSection, AisleLocationServicesPublic.ALDeleteBin, { sgln }),
      )
    if (!former.length && !(await succeeds(repeatable(name), make, tellRefused))) return
    forgetBinned(bin)
    void relist()
    $kvToastr.success(say('binDeleted'), 2000)
  }

  const say = (key: TextKey) => text(key, { '^^^': bin.bin })
  const tellRefused = () => $kvToastr.error(say('binDeleteError'), 2000)

  /** Whether the bin is still as the list shows it. A colleague may have filled or deleted it. */
  function isAsListed() {
    let found: readonly ListedBin[]
    const held = ({ skuQty }: Pick<ListedBin, 'skuQty'>) => (tellsContent ? Number(skuQty ?? 0) : undefined)
    return isStillTrue({
      shown: [held(bin)],
      async read() {
        found = await findBin(bin.sgln)
        return found.map(held)
      },
      async whenNew([items]) {
        await relist(found)
        return found.length
          ? text('binNotDeleted', { '^^^': bin.bin, '###': items ?? '' })
          : say('binDeleted')
      },
      whenFailed: tellRefused,
    })
  }
}
