import type {
  ModularDept,
  RelationshipType,
  ZoneAisleSectionResult,
} from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import { oncePerStore } from '@/back-end/once-per-store'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { getMandatoryExpirationItems } from '../pallets/expiry-map'
import { palletSteps } from '../pallets/pallet-steps'

/** The places that the screens of aisle locations are given. */
export interface ZoneInHand {
  zoneId: string
  zoneName: string
}
export interface AisleInHand {
  zoneName: string
  aisleId: string
  aisleName: string
}
export interface SectionInHand {
  sectionId: string
  locationName: [zone: string, aisle: string, section: string]
}

/** A department's modular categories, as counts. */
export interface ModularDeptEntry {
  dept: number
  deptDesc: string
  manualCnf: number
  /** None may be confirmed by hand. */
  noManConf: boolean
  unassigned: number
  unconfirmed: number
}

interface ModularDeptSummary {
  modDepts: ModularDeptEntry[]
  /** Of the whole store. */
  modLength: number
}

/** The screen that shows a place. */
type PlaceScreen =
  | { state: 'aisleLocSetup'; params: { section: SectionInHand } }
  | { state: 'aisleLocSection'; params: { aisle: AisleInHand } }
  | { state: 'aisleLocAisle'; params: { zone: ZoneInHand } }

/** Aisle-location and pallet steps that several features share. */
export const $commonAisleServices = {
  getMandatoryExpirationItems,
  ...palletSteps,

  /** The screen that shows the place behind a label or a typed name; nothing when there is no such place. */
  findPlace: async (location: string | number) => screenOf(await validate(String(location).toUpperCase())),

  /** Finds a place, and tells the associate when there is none. */
  async navigateToLocation(location: string | number): Promise<PlaceScreen | undefined> {
    const tell = (key: TextKey) => $kvToastr.error(`${text(key)}: ${location}`, 5000)
    try {
      const found = await $oruLoading.during($commonAisleServices.findPlace(location))
      if (!found) tell('invalidLoc')
      return found
    } catch (failure) {
      if (!wasCancelled(failure)) report(failure, () => tell('alNavigateError'))
    }
  },

  /** The departments with unconfirmed modulars. */
  async getModularDeptList(): Promise<ModularDeptSummary> {
    const { ModularDeptResponse, totUnCnfmCnt } = await AisleLocationServicesPublic.ALGetModularDeptList({
      user: user.getUser(),
    })
    return {
      modDepts: list<ModularDept>(ModularDeptResponse).map(readDept),
      modLength: parseInt(totUnCnfmCnt, 10) || 0,
    }
  },

  /** The ways in which an item may belong to a section. A club cannot do without them. */
  async loadRelationshipType(): Promise<RelationshipType[]> {
    const options = { user: user.getUser() }
    try {
      const types = await oncePerStore('relationshipTypeDatas', options.user, () =>
        AisleLocationServicesPublic.ALGetAllRelationshipTypes(options),
      )
      if (!types.length && appScope.isKorvoOrTallis === 'Tallis') throw new Error('there are no types')
      return types
    } catch (failure) {
      report(failure, 'aisleRelationTypeError')
      throw failure
    }
  },
}

/** Labels hold an id; a name reads like A-12-3. */
function validate(location: string) {
  const options = { user: user.getUser() }
  if (/^\d+$/.test(location))
    return AisleLocationServicesPublic.ALValidateZoneAisleSectionByID({ ...options, sectionID: location })
  const [zoneName, aisleName, sectionName] = location.split('-')
  return AisleLocationServicesPublic.ALValidateZoneAisleSectionByName({
    ...options,
    zoneName,
    aisleName,
    sectionName,
  })
}

/** The deepest level that exists, and has a screen, is the one that was meant. */
function screenOf(found: ZoneAisleSectionResult): PlaceScreen | undefined {
  const { storeZoneTable: zone, storeAisleTable: aisle, storeSectionTable: section } = found
  const zoneName = zone?.storeZoneName ?? ''
  const aisleName = aisle?.storeAisleName ?? ''
  if (found.sectionAlreadyExistsInd === 'Y' && section) {
    const { storeSectionID: sectionId, storeSectionName: sectionName } = section
    return {
      state: 'aisleLocSetup',
      params: { section: { sectionId, locationName: [zoneName, aisleName, sectionName] } },
    }
  }
  if (found.aisleAlreadyExistsInd === 'Y' && aisle) {
    return {
      state: 'aisleLocSection',
      params: { aisle: { aisleId: aisle.storeAisleID, zoneName, aisleName } },
    }
  }
  if (found.zoneAlreadyExistsInd === 'Y' && zone) {
    return { state: 'aisleLocAisle', params: { zone: { zoneId: zone.storeZoneID, zoneName } } }
  }
}

const readDept = (sent: ModularDept): ModularDeptEntry => ({
  dept: parseInt(sent.dept, 10),
  deptDesc: sent.deptDesc,
  manualCnf: parseInt(sent.manualCnf, 10),
  noManConf: sent.noManConf === 'true',
  unassigned: parseInt(sent.unassigned, 10),
  unconfirmed: parseInt(sent.unconfirmed, 10),
})
