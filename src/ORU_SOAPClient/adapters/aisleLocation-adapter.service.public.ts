import { appScope } from '@/ORU_Mobile/core/app-scope'
import { list } from './base-adapter.service'

/** Which place an id or names denote, and how much of it exists: "Y" or "N" for each level. */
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

/** A department's modular categories, as counts. */
export interface ModularDept {
  dept: string
  deptDesc: string
  manualCnf: string
  /** "true": none may be confirmed by hand. */
  noManConf: string
  unassigned: string
  unconfirmed: string
}

export const AisleLocationAdapterPublic = {
  adaptALGetUPCAndLocationInfo: ({ ItemInfo }: { ItemInfo?: UPCLocationInfo | UPCLocationInfo[] }) =>
    list<UPCLocationInfo>(ItemInfo),

  adaptALAssignUPCToSection: (reply: { ALAssignUPCToSectionResult: { errorOccurred?: string } }) =>
    reply.ALAssignUPCToSectionResult,

  /** What the server says of its success. */
  adaptALClearLocation: ({ error }: { error: { description: string } }) => error.description,

  /** Stores and clubs each choose among types of their own. */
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
