import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { askedBefore } from '@/back-end/service-error'
import { user } from '@/core/user'
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { PrecountTaskStatus } from '../services/prep.operations'
import { loggedInAudit } from './logged-in-audit'
import type { Barcode } from './precount-label'

interface Place {
  location: string
  fixtureType: string
  /** The associate who makes the precount. Colleagues may make others at the same place meanwhile. */
  maker?: string
}

interface NewPrecount extends Change, Place {
  /** The items that the precount lists. Without a list, the whole place is counted. */
  upcs?: readonly number[]
  /** The labels of the precounts that the associate had made at this place before. */
  former: readonly (string | undefined)[]
  /** The label of the new precount, once the back end is known to have made it. */
  label?: Barcode
}

/** Finds out whether a precount was made that was sent without an answer: the place then has one more than before. */
export const newPrecounts = changesInDoubt<NewPrecount>({
  name: 'newPrecounts',
  async now(sent) {
    const labels = await labelsAt(sent)
    if (labels.length === sent.after)
      sent.label = labels.find(({ barCode }) => !sent.former.includes(barCode))
    return labels.length
  },
})

/**
 * Makes a precount and returns its label. The place's existing precounts must be known first. They are loaded unless
 * the caller has just done that and passes them in `there`.
 */
export async function makePrecount(
  wish: Omit<NewPrecount, 'former' | 'maker'>,
  send: () => Promise<Barcode>,
  there?: readonly PrecountTaskStatus[],
): Promise<Barcode> {
  const place = { ...wish, maker: user.getUser().userid }
  const labels = there ? labelsOf(there, place) : await askedBefore(labelsAt(place))
  const former = labels.map(({ barCode }) => barCode)
  const sent: NewPrecount = { ...place, former, before: former.length, after: former.length + 1 }
  return (await newPrecounts.make(sent, send)) ?? sent.label!
}

/** The precounts at a place, by any associate. Deleted ones are left out. */
export async function precountsAt({ location, fixtureType }: Place): Promise<PrecountTaskStatus[]> {
  const wanted = { fixtureType: fixtureType.toUpperCase() }
  const precounts = await loggedInAudit(AnnualAuditServices.GetPrepInfo, wanted)
  return precounts.filter(
    ({ task, precountStatus }) => precountStatus !== 'DELETED' && String(task.location) === location.trim(),
  )
}

const labelsAt = async (place: Place) => labelsOf(await precountsAt(place), place)

/** The labels of the precounts that one associate has made at a place. */
const labelsOf = (precounts: readonly PrecountTaskStatus[], { maker }: Place): Barcode[] =>
  precounts
    .filter(({ task }) => (task.lastChangeUserId ?? maker) === maker)
    .map(({ task: { barcodeId, seqNbr } }) => ({ barCode: barcodeId, seqNumber: seqNbr }))
