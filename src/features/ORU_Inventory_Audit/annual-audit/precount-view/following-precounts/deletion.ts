/*
 * Deletes a precount once the associate confirms, and remembers a deletion whose outcome is
 * unclear. The function from useDeletion only opens the question; a tap on the right button starts
 * remove, which checks the counts, sends the request through `deletions`, and on success shows a
 * message and leaves. The shared `deletions` lets a later attempt recognise an earlier one for the
 * same precount.
 */
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { loggedInAudit, SECTION } from '../../../common/logged-in-audit'
import { placeAt } from '../../../common/places'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { LabelledPrecount } from './label-content'

interface Deletion extends Change {
  precount: Pick<LabelledPrecount, 'fixtureType' | 'location' | 'seqNbr'>
}

const deletions = changesInDoubt<Deletion>({
  name: 'deletedPrecounts',
  // Reads whether the precount still exists: true matches the deletion's `before`, false its
  // `after`. A missing sequence number counts as 1 on both sides, so a precount without one
  // matches a listed task numbered 1 at the same location. An entry with status DELETED counts as
  // gone.
  async now({ precount: { fixtureType, location, seqNbr = 1 } }) {
    const precounts = await loggedInAudit(AnnualAuditServices.GetPrepInfo, {
      fixtureType: fixtureType.toUpperCase(),
    })
    return precounts.some(
      ({ precountStatus, task }) =>
        precountStatus !== 'DELETED' && String(task.location) === location && (task.seqNbr ?? 1) === seqNbr,
    )
  },
})

interface DeletionOptions {
  name: string
  precount: LabelledPrecount
  /** Resolves to false if the associate has to look at the counts again first. */
  isAsShown: () => Promise<boolean>
  /**
   * Called only after the deletion has succeeded.
   */
  leave: () => void
}

/** Deletes a precount after the associate has confirmed it. */
export function useDeletion({ name, precount: labelled, isAsShown, leave }: DeletionOptions) {
  // The task type is left out of both the request and the log.
  const { taskType: _, ...precount } = labelled
  /** The bin's number on the store's own server. Only the usage log needs it. */
  let legacyId = '0'
  // Nothing waits for this lookup. If it fails, or the associate confirms before it ends, the log
  // gets '0' and the deletion goes ahead.
  if (precount.fixtureType.toUpperCase() === 'BIN')
    placeAt(precount.location).then(
      (bin) => (legacyId = bin.legacyId ?? '0'),
      () => {},
    )

  async function remove() {
    const { fixtureType, location, seqNbr } = precount
    const deletion = {
      about: [fixtureType, location, seqNbr].join(' '),
      name: `${text('deletePrecountTxt')} ${name}`,
      before: true,
      after: false,
      precount,
    }
    // If an earlier request got no reply, the counts may be gone already.
    const isRepeated = deletions.all().some(({ about }) => about === deletion.about)
    // If this resolves to false, nothing is sent and the screen stays open.
    if (!isRepeated && !(await isAsShown())) return
    const run = loggedTogether(SECTION, { ...precount, legacyId })
    const change = () => deletions.make(deletion, () => run(AnnualAuditServices.deletePrecount, precount))
    if (!(await succeeds(repeatable(deletion.name), change, explain, { canCancel: false }))) return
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
      // Returns nothing instead of the promise of remove, so the popup's answer doesn't depend on
      // how the deletion ends.
      rightTap: () => void remove(),
    })
}

function explain(failure: unknown) {
  void $kvBasicPopup.show({ title: text('deleteUnsuccesfulTxt'), msg: text(whyNot(failure)) })
}

/**
 * Status 412 and status 400 have messages of their own. Every other failure gets the general one.
 */
function whyNot(failure: unknown): TextKey {
  if (failedWith(failure, 412)) return 'deleteMsg'
  if (failedWith(failure, 400)) return 'errPrecountAlreadyDeleted'
  return 'errUnableToDeletePrecount'
}
