/*
 * Combines two replies about items into one list of modulars for a place. Planned modulars and
 * those found at a position name their fields differently, so both are brought into one shape for
 * `readModular`. The numeric ID built by `idOf` is what tells whether two entries are the same
 * modular.
 */
import { list } from '@/back-end/adapters/base'
import { EXPIRED, readModular, type SectionModular } from '@/back-end/adapters/section-modular'
import type { StoreDepartments } from '@/back-end/adapters/store'

type OneOrMany<T> = T | T[]

/** The modulars that an item is planned for. */
export interface PlannedModulars {
  ModularInfo?: OneOrMany<{
    modPlanID: string
    modSection: string
    modCatgNbr: string
    modDeptNbr: string
    modDesc: string
    effDate: string
  }>
}

/** The places of an item, with the modulars there. */
export interface PlacedModulars {
  locations?: { PositionData?: OneOrMany<Position> }
}

interface Position {
  zoneID?: string
  aisleID: string
  sectionID: string
  effDate?: string
  modulars?: {
    ModularData?: OneOrMany<{
      modPlanID: string
      modSectionID: string
      modCatNbr: string
      modDeptNbr: string
      modDesc: string
      effectiveDate: string
    }>
  }
}

/** Returns the modulars that the items are planned for, followed by old ones that are still at this place. */
export function modularsAt(
  place: string,
  planned: PlannedModulars[],
  placed: PlacedModulars[],
  departments: StoreDepartments,
): SectionModular[] {
  // Planned modulars are taken whatever the place is, and are never marked as expired.
  const modulars = planned
    .flatMap(({ ModularInfo }) => list(ModularInfo))
    .map((sent) =>
      readModular(departments, {
        modularSectionID: idOf(sent.modPlanID, sent.modSection),
        catgNbr: sent.modCatgNbr,
        section: sent.modSection,
        deptNbr: sent.modDeptNbr,
        desc: sent.modDesc,
        effDate: sent.effDate,
        isExpired: false,
      }),
    )
  // Only positions at this place count. Whether a modular is expired is told by the date of its
  // position, not by its own `effectiveDate`.
  const kept = placed
    .flatMap(({ locations }) => list(locations?.PositionData))
    .filter((position) => nameOf(position) === place)
    .flatMap(({ effDate, modulars }) =>
      list(modulars?.ModularData).map((sent) =>
        readModular(departments, {
          modularSectionID: idOf(sent.modPlanID, sent.modSectionID),
          catgNbr: sent.modCatNbr,
          section: sent.modSectionID,
          deptNbr: sent.modDeptNbr,
          desc: sent.modDesc,
          effDate: sent.effectiveDate,
          isExpired: effDate === EXPIRED,
        }),
      ),
    )
  // The planned entry wins over one with the same ID at the place. Since `modulars` grows in the
  // loop, a modular that is repeated among the kept ones is added once.
  for (const modular of kept) {
    if (!modulars.some(({ modularSectionID }) => modularSectionID === modular.modularSectionID))
      modulars.push(modular)
  }
  return modulars
}

/**
 * Plan 4921 and section "0001" give 4921 * 100000 + 1 = 492100001. Sections must stay below
 * 100000, or the IDs of two plans could coincide.
 */
const idOf = (planId: string, section: string) => parseInt(planId, 10) * 100000 + parseInt(section, 10)

/**
 * Gives names such as "A 92-1". The `place` passed to `modularsAt` must be written in exactly this
 * form to match.
 */
const nameOf = ({ zoneID, aisleID, sectionID }: Position) => `${zoneID} ${aisleID}-${sectionID}`
