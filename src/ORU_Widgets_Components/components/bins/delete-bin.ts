/*
 * Asks for confirmation in a modal and, once confirmed, deletes the bin through the back end. A
 * counted bin loses its precount first, and the bin itself is deleted only if that succeeded. The
 * caller hears of success alone, through whenDeleted, while a toast tells either outcome of the
 * bin's deletion.
 */
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import { markup } from '@/ORU_Mobile/core/markup'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import type { BinSelection } from '../../widgets/bin-list/bin-selection'
import { $kvModal } from '../modal/kv-modal'
import { $kvToastr } from '../toastr'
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
    // The modal doesn't wait for the promise, so it closes while the deletion is still running.
    rightBtnAction: () => void carryOut(),
  })

  async function carryOut() {
    // If the precount could not be deleted, the bin stays, and neither the callback nor the toast
    // below runs.
    if (isCounted && !(await deletePrecount(bin.sgln, appSection))) return
    const deletion = logged(appSection, AisleLocationServicesPublic.ALDeleteBin, { sgln: bin.sgln })
    // Both handlers turn the outcome into a boolean, so a failed deletion reaches the toast
    // instead of rejecting a promise that nobody awaits.
    const isDeleted = await $oruLoading.during(deletion).then(
      () => true,
      () => false,
    )
    if (isDeleted) whenDeleted()
    $kvToastr.success(text(isDeleted ? 'binDeleted' : 'binDeleteError', { '^^^': bin.bin }), 2000)
  }
}
