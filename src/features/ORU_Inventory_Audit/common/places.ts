import { StoreServicesPublic, type NodeLocation } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import { $storeLocationUtil, type GLNData } from '@/shared/store-location'
import { loggedInAudit } from './logged-in-audit'

type Wanted = Omit<Parameters<typeof StoreServicesPublic.GetNextGenLocations>[0], 'user' | 'gln'>

/** Searches the places of the store. */
export const findNodeLocations = async (wanted: Wanted): Promise<NodeLocation[]> =>
  (await ask<{ entities?: NodeLocation[] }>(wanted)).entities ?? []

export const placeAt = (location: string) => ask<NodeLocation>({ location })

/**
 * The number at the start of a label or an entry, without leading zeros. It stays a string, because a long number
 * would lose digits and match another place.
 */
export const leadingNumber = (entered: string) => /^0*(\d+)/.exec(entered)?.[1]

/** The location service needs the store's own location number, which is loaded if it isn't known yet. */
async function ask<T>(wanted: Wanted): Promise<T> {
  const fetched = await $storeLocationUtil.addGLNtoCache()
  const gln = fetched ?? appCache().get<GLNData>('GLN')!.latestGln
  return loggedInAudit(StoreServicesPublic.GetNextGenLocations<T>, { gln, ...wanted })
}

/** The parameters with which the backroom tool opens a bin, to count it for the annual inventory. */
export const binParams = ({ locationName, legacyId, sgln, ...bin }: NodeLocation, view: string) => ({
  binName: locationName,
  sgln: legacyId,
  inlsgln: sgln,
  binType: bin.locationType,
  packingLevel: bin.packingLevelUnit,
  view: view.toUpperCase(),
})
