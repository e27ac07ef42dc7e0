import { failedWith, wasUnanswered } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { loggedTogether, succeeds } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { SECTION } from '../../../common/logged-in-audit'
import { placeAt } from '../../../common/places'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { LabelledPrecount } from './label-content'

/** Deletes the precount of a screen, once the associate is sure, and leads back. */
export function useDeletion(screen: Screen, { taskType: _, ...precount }: LabelledPrecount) {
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
    if (!(await succeeds(deleting, explain, { canCancel: false }))) return
    $kvToastr.success(text('deletedPrecountTxt'), 2000)
    if (screen.inFront) void screens.back()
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
  return $kvBasicPopup.show({ title: text('deleteUnsuccesfulTxt'), msg: text(whyNot(failure)) })
}

function whyNot(failure: unknown): TextKey {
  if (failedWith(failure, 412)) return 'deleteMsg'
  // Without an answer it may have been deleted just now: its labels must not stay then.
  if (failedWith(failure, 400) || wasUnanswered(failure)) return 'errPrecountAlreadyDeleted'
  return 'errUnableToDeletePrecount'
}
