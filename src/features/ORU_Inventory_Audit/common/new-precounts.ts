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
  /** Who makes a precount there: others may make some at the same time. */
  maker?: string
}

interface NewPrecount extends Change, Place {
  /** What it lists. Without a list it is the whole place. */
  upcs?: readonly number[]
  /** The precounts that the place had before. */
  former: readonly (string | undefined)[]
  /** Its own, once it is known to be made. */
  label?: Barcode
}

/**
 * Whatever is assigned or counted without the number of a precount makes a new one: then its place has one more than
 * before.
 */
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
 * Makes a precount, and answers what its label shows. It is not sent unless the place's former ones are known: they are
 * read, unless that was done just now.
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

/** The precounts of a place that stand, whoever made them. */
export async function precountsAt({ location, fixtureType }: Place): Promise<PrecountTaskStatus[]> {
  const wanted = { fixtureType: fixtureType.toUpperCase() }
  const precounts = await loggedInAudit(AnnualAuditServices.GetPrepInfo, wanted)
  return precounts.filter(
    ({ task, precountStatus }) => precountStatus !== 'DELETED' && String(task.location) === location.trim(),
  )
}

const labelsAt = async (place: Place) => labelsOf(await precountsAt(place), place)

/** What its maker has made there. */
const labelsOf = (precounts: readonly PrecountTaskStatus[], { maker }: Place): Barcode[] =>
  precounts
    .filter(({ task }) => (task.lastChangeUserId ?? maker) === maker)
    .map(({ task: { barcodeId, seqNbr } }) => ({ barCode: barcodeId, seqNumber: seqNbr }))
