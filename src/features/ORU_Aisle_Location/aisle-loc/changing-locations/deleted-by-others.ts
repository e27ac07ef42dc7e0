import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { tellNews } from '@/kit/still-true'
import type { AisleInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { aislesOf, allZones } from '../aisle-location'

/**
 * Called after a change of a zone or an aisle was refused. If a colleague has deleted it meanwhile, tells the associate
 * and resolves to true.
 */
export async function isDeleted(place: ZoneInHand | AisleInHand): Promise<boolean> {
  const isAisle = 'aisleId' in place
  const isGone = await answerTo(isAisle ? lacksAisle(place) : lacksZone(place), () => {}, { isChange: true })
  if (!isGone) return false
  const name = isAisle ? `${place.zoneName} ${place.aisleName}` : place.zoneName
  void tellNews(`${name}: ${text(isAisle ? 'aisleLocAisleRemoved' : 'aisleLocZoneRemoved')}`)
  return true
}

const lacksZone = async ({ zoneId }: ZoneInHand) =>
  !(await allZones({ forApp: true })).some(({ id }) => id === zoneId)

async function lacksAisle({ zoneName, aisleId }: AisleInHand): Promise<boolean> {
  const zone = (await allZones({ forApp: true })).find(({ name }) => name === zoneName)
  const aisles = zone ? await aislesOf({ zoneId: zone.id, zoneName }, { forApp: true }) : []
  return !aisles.some(({ id }) => id === aisleId)
}
