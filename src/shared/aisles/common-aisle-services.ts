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

/** A zone, an aisle or a section, as the screens of aisle locations pass it on. */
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

/** The numbers of a department's modular categories, by state. */
export interface ModularDeptEntry {
  dept: number
  deptDesc: string
  manualCnf: number
  /** No modular may be confirmed by hand. */
  noManConf: boolean
  unassigned: number
  unconfirmed: number
}

interface ModularDeptSummary {
  modDepts: ModularDeptEntry[]
  /** The number of unconfirmed modulars in the whole store. */
  modLength: number
}

/** The screen for a place, with its parameters. */
type PlaceScreen =
  | { state: 'aisleLocSetup'; params: { section: SectionInHand } }
  | { state: 'aisleLocSection'; params: { aisle: AisleInHand } }
  | { state: 'aisleLocAisle'; params: { zone: ZoneInHand } }

/** Steps with aisle locations and pallets that several features share. */
export const $commonAisleServices = {
  getMandatoryExpirationItems,
  ...palletSteps,

  /** The screen for the place with this label or typed name, or undefined if there is no such place. */
  findPlace: async (location: string | number) => screenOf(await validate(String(location).toUpperCase())),

  /** Like `findPlace`, but tells the associate if there is no such place. */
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
    const modDepts = list<ModularDept>(ModularDeptResponse).map(readDept)
    // A total without departments would lead to an empty list.
    return { modDepts, modLength: (modDepts.length && parseInt(totUnCnfmCnt, 10)) || 0 }
  },

  /** The ways in which an item can belong to a section. In a club, an empty list is an error. */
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

/** A label holds the place's id. A typed name reads like A-12-3. */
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

/** Chooses the section if it exists, else the aisle, else the zone. */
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
