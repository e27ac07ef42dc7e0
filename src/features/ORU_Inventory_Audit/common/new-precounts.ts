import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { askedBefore } from '@/back-end/service-error'
import { user } from '@/core/user'
import { AnnualAuditServices } from '../services/annualAudit.service'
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

/** Makes a precount, and answers what its label shows. It is not sent unless the place's former ones are known. */
export async function makePrecount(
  wish: Omit<NewPrecount, 'former' | 'maker'>,
  send: () => Promise<Barcode>,
): Promise<Barcode> {
  const place = { ...wish, maker: user.getUser().userid }
  const labels = await askedBefore(labelsAt(place))
  const former = labels.map(({ barCode }) => barCode)
  const sent: NewPrecount = { ...place, former, before: former.length, after: former.length + 1 }
  return (await newPrecounts.make(sent, send)) ?? sent.label!
}

/** What its maker has made there. */
async function labelsAt({ location, fixtureType, maker }: Place): Promise<Barcode[]> {
  const wanted = { fixtureType: fixtureType.toUpperCase() }
  const precounts = await loggedInAudit(AnnualAuditServices.GetPrepInfo, wanted)
  return precounts
    .map(({ task }) => task)
    .filter((task) => String(task.location) === location.trim() && (task.lastChangeUserId ?? maker) === maker)
    .map(({ barcodeId, seqNbr }) => ({ barCode: barcodeId, seqNumber: seqNbr }))
}
