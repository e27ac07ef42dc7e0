import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { loggedTogether } from '@/kit/ask-back-end'
import type { AuditItemRecord } from '../../common/item-lookup/audit-item'
import { loggedInAudit, SECTION } from '../../common/logged-in-audit'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { PrecountAssignmentLocation } from './assignment'

/** Assigns the precount of single items or of a whole place. For a whole place, one item tells the department. */
export async function assignPrecount(
  fixtureType: string,
  place: PrecountAssignmentLocation,
  items: readonly AuditItemRecord[],
  category: Promise<string>,
) {
  const [newest] = items
  const indicator = place.itemChoice === 'Individual' ? 'Y' : 'N'
  const precount = {
    deptNbr: newest!.upcDeptNbr,
    location: place.location,
    locName: place.name,
    locType: place.type,
    fixtureType,
    categoryText: await category,
    upcNbr: newest!.upc,
    indicator,
    notes: place.comments || undefined,
    data: items,
  } as const
  const run = loggedTogether(SECTION, {
    ...precount,
    upc: newest!.upc,
    status: 'INITIAL',
    autoAdded: indicator,
    isLegacyLocations: 'true',
    allLocations: true,
  })
  return run(AnnualAuditServices.AssignPrecount, precount)
}

/** The modular to which a new precount belongs. It is optional, so a failed lookup is ignored. */
export const categoryOf = async (item: AuditItemRecord, place: PrecountAssignmentLocation) =>
  (await categoryOfItem(item, place)) || categoryOfSection(place)

/** The modular that the item follows at this place. */
async function categoryOfItem({ upc }: AuditItemRecord, { name }: PrecountAssignmentLocation) {
  const wanted = { upc, allLocations: true, forApp: true } as const
  const places = await loggedInAudit(ItemLookupServicesPublic.GetProductLocations, wanted).catch(
    () => undefined,
  )
  const here = places?.aisle.filter(({ formatted, modulars }) => formatted === name && modulars.length)
  return here?.pop()?.modulars[0]!.formatted
}

/** The modular that the section follows. */
async function categoryOfSection({ id = '' }: PrecountAssignmentLocation): Promise<string> {
  const wanted = { sectionId: id, forApp: true } as const
  const modulars = await loggedInAudit(
    AisleLocationServicesPublic.ALGetSectionToModularAssignment,
    wanted,
  ).catch(() => [])
  const [first] = modulars
  if (!first || first.isExpired) return ''
  return [first.deptNbr, first.catgNbr, String(Number(id))].map((part) => part.padStart(4, '0')).join('-')
}
