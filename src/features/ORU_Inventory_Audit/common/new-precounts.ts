import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { user } from '@/core/user'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { loggedInAudit } from './logged-in-audit'
import type { Barcode } from './precount-label'

interface NewPrecount extends Change {
  location: string
  fixtureType: string
  /** What it lists. Without a list it is the whole place. */
  upcs?: readonly number[]
  /** Who made it: others may make some at the same time. */
  maker?: string
  /** The precounts that the place had before. */
  former?: readonly (string | undefined)[]
  /** Its own, once it is known to have come about. */
  label?: Barcode
}

/** Whatever is assigned or counted without the number of a precount makes a new one. */
export const newPrecounts = changesInDoubt<NewPrecount>({
  name: 'newPrecounts',
  async cameAbout(sent) {
    const { former } = sent
    if (!former) throw new Error('nobody knows what the place had before')
    sent.label = (await labelsAt(sent)).find(({ barCode }) => !former.includes(barCode))
    return !!sent.label
  },
})

/** Makes a precount, and answers what its label shows. */
export async function makePrecount(wish: NewPrecount, change: () => Promise<Barcode>): Promise<Barcode> {
  const own = { ...wish, maker: user.getUser().userid }
  const labels = await labelsAt(own).catch(() => undefined)
  const sent: NewPrecount = { ...own, former: labels?.map(({ barCode }) => barCode) }
  return (await newPrecounts.make(sent, change)) ?? sent.label!
}

/** What its maker has made there. */
async function labelsAt({ location, fixtureType, maker }: NewPrecount): Promise<Barcode[]> {
  const wanted = { fixtureType: fixtureType.toUpperCase() }
  const precounts = await loggedInAudit(AnnualAuditServices.GetPrepInfo, wanted)
  return precounts
    .map(({ task }) => task)
    .filter((task) => String(task.location) === location.trim() && (task.lastChangeUserId ?? maker) === maker)
    .map(({ barcodeId, seqNbr }) => ({ barCode: barcodeId, seqNumber: seqNbr }))
}
