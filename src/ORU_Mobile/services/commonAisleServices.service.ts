import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'
import type {
  ModularDept,
  RelationshipType,
  ZoneAisleSectionResult,
} from '@/ORU_SOAPClient/adapters/aisleLocation-adapter.service.public'
import { oncePerStore } from '@/ORU_SOAPClient/once-per-store'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { appCache } from '../core/app-cache'
import { isBuilt } from '../core/features'
import { text, type TextKey } from '../core/text'
import { $oruLoading } from './custom-loading.service'
import { getMandatoryExpirationItems } from './expiry-map'

/** The places in hand, which the screens of aisle locations hand on through the cache. */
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

export interface ModularDeptSummary {
  modDepts: ModularDeptEntry[]
  /** Of the whole store. */
  modLength: number
}

type PlaceScreen = 'aisleLocSetup' | 'aisleLocSection' | 'aisleLocAisle'

/** Aisle-location and pallet steps that several features share. */
export const $commonAisleServices = {
  getMandatoryExpirationItems,

  /** Finds the place behind a label or a typed name, and answers which screen shows it. */
  async navigateToLocation(location: string | number): Promise<PlaceScreen | undefined> {
    const tell = (key: TextKey) => $kvToastr.success(`${text(key)}: ${location}`, 5000)
    try {
      const found = handOn(await $oruLoading.during(validate(String(location).toUpperCase())))
      if (!found) tell('invalidLoc')
      return found
    } catch (failure) {
      if (!wasCancelled(failure)) tell('alNavigateError')
    }
  },

  /** Whether the associate has a role, such as "manager". */
  isPalletAudit: (role: string) =>
    !!user.getUser().jobCode?.some(({ userType }) => userType.toLowerCase() === role),

  /** The departments with unconfirmed modulars. */
  async getModularDeptList(): Promise<ModularDeptSummary> {
    appCache().remove('UnconfirmedModDeps')
    const { ModularDeptResponse, totUnCnfmCnt } = await AisleLocationServicesPublic.ALGetModularDeptList({
      user: user.getUser(),
    })
    const summary = {
      modDepts: list<ModularDept>(ModularDeptResponse).map(readDept),
      modLength: parseInt(totUnCnfmCnt, 10) || 0,
    }
    appCache().add('UnconfirmedModDeps', summary)
    return summary
  },

  /** The ways in which an item may belong to a section. */
  async loadRelationshipType(): Promise<RelationshipType[]> {
    const options = { user: user.getUser() }
    try {
      return await oncePerStore('relationshipTypeDatas', options.user, () =>
        AisleLocationServicesPublic.ALGetAllRelationshipTypes(options),
      )
    } catch (failure) {
      if (!wasCancelled(failure)) $kvToastr.success(text('aisleRelationTypeError'), 5000)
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
function handOn(found: ZoneAisleSectionResult): PlaceScreen | undefined {
  const { storeZoneTable: zone, storeAisleTable: aisle, storeSectionTable: section } = found
  const zoneName = zone?.storeZoneName ?? ''
  const aisleName = aisle?.storeAisleName ?? ''
  if (found.sectionAlreadyExistsInd === 'Y' && section && isBuilt('aisleLocSetup')) {
    const locationName = [zoneName, aisleName, section.storeSectionName]
    appCache().add('aisleLocSetupDatas', { sectionId: section.storeSectionID, locationName })
    return 'aisleLocSetup'
  }
  if (found.aisleAlreadyExistsInd === 'Y' && aisle) {
    appCache().add('aisleToSectionLocation', { aisleId: aisle.storeAisleID, zoneName, aisleName })
    return 'aisleLocSection'
  }
  if (found.zoneAlreadyExistsInd === 'Y' && zone) {
    appCache().add('zoneToAisleLocation', { zoneId: zone.storeZoneID, zoneName })
    return 'aisleLocAisle'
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
