import { appScope } from '@/core/app-scope'
import { list, within, type ReplyRecord } from './base'
import { EXPIRED, readModular, type SectionModular } from './section-modular'
import type { StoreDepartments } from './store'

/** The zone, aisle and section that were asked for. "Y" or "N" says of each whether it exists. */
export interface ZoneAisleSectionResult {
  zoneAlreadyExistsInd: string
  aisleAlreadyExistsInd: string
  sectionAlreadyExistsInd: string
  storeZoneTable?: { storeZoneID: string; storeZoneName: string }
  storeAisleTable?: { storeAisleID: string; storeAisleName: string }
  storeSectionTable?: { storeSectionID: string; storeSectionName: string }
}

export interface PalletUPCEntry {
  UPC: string
  quantity: string
}

export interface PalletUPCsResult {
  UPCs?: { UPC: PalletUPCEntry | PalletUPCEntry[] }
  palletCreateDate: string
  palletExpDate?: string
}

/** An item by its UPC, with its places on the sales floor. */
export interface UPCLocationInfo {
  itemNbr: string
  itemNbrDescription: string
  upcNbr: string
  sellPrice: string
  itemCategory: string
  LocationList?: LocationListEntry | LocationListEntry[]
}

interface LocationListEntry {
  zoneName: string
  aisleName: string
  sectionName: string
}

/** How an item belongs to a section. */
export interface RelationshipType {
  relationshipTypeCode: string
  relationshipTypeName: string
}

/**
 * The code for the stock above a section. An item may stand there and in the section itself, so this is no place of its
 * own.
 */
export const TOP_STOCK = '7'

/** How many modulars of a department are unassigned, unconfirmed, or can be confirmed by hand. */
export interface ModularDept {
  dept: string
  deptDesc: string
  manualCnf: string
  /** "true" if no modular of the department may be confirmed by hand. */
  noManConf: string
  unassigned: string
  unconfirmed: string
}

/** An item that belongs to a section, and the type of their relationship. */
export interface SectionUPCEntry {
  UPC: string
  /** The code of the relationship type. */
  relationshipType: string
  relationshipTypeName: string
}

/** A section of a category's shelf plan, and the section of the sales floor that follows it. */
export interface ModularSectionLocation {
  modularSectionID: number
  /** Such as "A 12-3". Undefined if no section of the sales floor follows this one. */
  locationName?: string
}

export const AisleLocationAdapterPublic = {
  adaptALGetUPCAndLocationInfo: ({ ItemInfo }: { ItemInfo?: UPCLocationInfo | UPCLocationInfo[] }) =>
    list<UPCLocationInfo>(ItemInfo),

  adaptALGetSectionToUPCAssignment: (reply: ReplyRecord) =>
    list<SectionUPCEntry>(
      within(within(reply, 'ALGetSectionToUPCAssignmentResult'), 'arraySecToUPCInd').SecToUPCInd,
    ),

  adaptALGetSectionToModularAssignment(
    reply: any,
    departments: StoreDepartments,
  ): (SectionModular & { sectionID: number })[] {
    const { arraySectionToModularAssignment: found } = reply.ALGetSectionToModularAssignmentResult
    // A section without modulars is reported as a failure.
    if (!found.SectionToModularAssignment) throw new Error('the reply lacks modulars')
    return list(found.SectionToModularAssignment).map((sent) => ({
      sectionID: parseInt(sent.sectionID, 10),
      ...readModular(departments, {
        ...sent,
        modularSectionID: parseInt(sent.modularSectionID, 10),
        isExpired: sent.effDate === EXPIRED,
      }),
    }))
  },

  /** Lists each modular once, with the first of its places. */
  adaptALGetModularSectAndLocList({
    sectAndLocInfo,
  }: {
    sectAndLocInfo?: SentLocation | SentLocation[]
  }): ModularSectionLocation[] {
    const found = new Map<number, ModularSectionLocation>()
    for (const { objId, zoneName, aisleName, sectionName } of list<SentLocation>(sectAndLocInfo)) {
      const modularSectionID = parseInt(objId, 10)
      if (found.has(modularSectionID)) continue
      found.set(modularSectionID, {
        modularSectionID,
        locationName: zoneName && `${zoneName} ${aisleName}-${sectionName}`,
      })
    }
    return [...found.values()]
  },

  /** The server's own message about the success. */
  adaptALClearLocation: ({ error }: { error?: { description?: string } }) => error?.description,

  /** Stores and clubs offer different relationship types. */
  adaptALGetAllRelationshipTypes({
    relationshipTypes,
  }: {
    relationshipTypes?: RelationshipType | RelationshipType[]
  }) {
    const isOffered =
      appScope.isKorvoOrTallis === 'Tallis'
        ? (code: number) => code > 7
        : (code: number) => [3, 12, 13].includes(code)
    return list<RelationshipType>(relationshipTypes).filter(({ relationshipTypeCode }) =>
      isOffered(parseInt(relationshipTypeCode, 10)),
    )
  },
}

interface SentLocation {
  objId: string
  zoneName?: string
  aisleName?: string
  sectionName?: string
}
