import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { SECTION } from '../../../common/logged-in-audit'
import { placeAt } from '../../../common/places'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { LabelledPrecount } from './label-content'

/** Deletes a precount, once the associate is sure. */
export function useDeletion(name: string, { taskType: _, ...precount }: LabelledPrecount, leave: () => void) {
  /** What the store's own server calls a bin: the usage log tells it. */
  let legacyId = '0'
  if (precount.fixtureType.toUpperCase() === 'BIN')
    placeAt(precount.location).then(
      (bin) => (legacyId = bin.legacyId ?? '0'),
      () => {},
    )

  async function remove() {
    const deleting = loggedTogether(SECTION, { ...precount, legacyId })(
      AnnualAuditServices.deletePrecount,
      precount,
    )
    if (!(await succeeds(name, deleting, explain, { canCancel: false }))) return
    $kvToastr.success(text('deletedPrecountTxt'), 2000)
    leave()
  }

  return () =>
    $kvAdvPopup.show({
      title: text('deletePrecountQuestionTxt'),
      msg: text('deletePrecountMsg'),
      leftText: text('cancel').toUpperCase(),
      rightText: text('delete').toUpperCase(),
      rightType: 'bad',
      rightTap: () => void remove(),
    })
}

function explain(failure: unknown) {
  void $kvBasicPopup.show({ title: text('deleteUnsuccesfulTxt'), msg: text(whyNot(failure)) })
}

function whyNot(failure: unknown): TextKey {
  if (failedWith(failure, 412)) return 'deleteMsg'
  if (failedWith(failure, 400)) return 'errPrecountAlreadyDeleted'
  return 'errUnableToDeletePrecount'
}
