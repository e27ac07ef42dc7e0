import { StoreServicesPublic, type NodeLocation } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import { $storeLocationUtil, type GLNData } from '@/shared/store-location'
import { loggedInAudit } from './logged-in-audit'

type Wanted = Omit<Parameters<typeof StoreServicesPublic.GetNextGenLocations>[0], 'user' | 'gln'>

/** The places of the store that match. */
export const findPlaces = async (wanted: Wanted): Promise<NodeLocation[]> =>
  (await ask<{ entities?: NodeLocation[] }>(wanted)).entities ?? []

export const placeAt = (location: string) => ask<NodeLocation>({ location })

/**
 * The number with which a label or an entry begins, without its zeros in front. It stays a text: as a number, a long one
 * would become that of another place.
 */
export const leadingNumber = (entered: string) => /^0*(\d+)/.exec(entered)?.[1]

/** They are asked for by the store's own number, which is fetched when it is not known yet. */
async function ask<T>(wanted: Wanted): Promise<T> {
  const fetched = await $storeLocationUtil.addGLNtoCache()
  const gln = fetched ?? appCache().get<GLNData>('GLN')!.latestGln
  return loggedInAudit(StoreServicesPublic.GetNextGenLocations<T>, { gln, ...wanted })
}

/** Opens a bin in the backroom tool, where it is counted for the annual inventory. */
export const binParams = ({ locationName, legacyId, sgln, ...bin }: NodeLocation, view: string) => ({
  binName: locationName,
  sgln: legacyId,
  inlsgln: sgln,
  binType: bin.locationType,
  packingLevel: bin.packingLevelUnit,
  view: view.toUpperCase(),
})
