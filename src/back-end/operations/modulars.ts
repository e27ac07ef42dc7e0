import { AisleLocationAdapterPublic, type ModularDept } from '../adapters/aisle-location'
import {
  askAisles,
  askAislesWithInput,
  integer,
  programOf,
  SERVICES,
  withoutZeros,
  type Id,
} from '../aisle-operation'
import { differs, type ForChange, type WrapperOptions } from '../operation'
import { StoreServicesPublic } from './store'

interface AssignOptions extends WrapperOptions {
  sectionID: Id
  modulars: Id | readonly { ID: Id }[]
  appName?: boolean
}

type SectionOrModular =
  { sectionId: Id; modularSectionID?: Id } | { sectionId?: undefined; modularSectionID: Id }

/** The shelf plans that the sections of the sales floor follow. */
export const modularsOperations = {
  /** The modulars of a section, or the sections of a modular, which no screen asks for. */
  async ALGetSectionToModularAssignment({
    user,
    sectionId,
    modularSectionID,
    forApp,
  }: WrapperOptions & ForChange & SectionOrModular) {
    const departments = await StoreServicesPublic.GetStoreDept({ user })
    return askAisles({
      user,
      reads: 'ALGetSectionToModularAssignment',
      forApp,
      action: `${SERVICES}/`,
      fields: {
        sectionID: sectionId && integer(sectionId),
        modularSectionID: modularSectionID && integer(modularSectionID),
      },
      adapter: (reply) => AisleLocationAdapterPublic.adaptALGetSectionToModularAssignment(reply, departments),
    })
  },

  ALAssignModularToSection: ({ user, sectionID, modulars, appName }: AssignOptions) =>
    askAisles({
      user,
      changes: 'ALAssignModularToSection',
      action: `${SERVICES}/`,
      fields: {
        sectionID: withoutZeros(sectionID),
        ModularsArray: modularsArray(modulars),
        createPgmId: differs({ soap: programOf(appName), gateway: 'sfl_setup' }),
        createUserid: user.userid,
      },
    }),

  /** How many modulars of each department wait for their confirmation. */
  ALGetModularDeptList: ({ user }: WrapperOptions) =>
    askAislesWithInput<{ ModularDeptResponse?: ModularDept | ModularDept[]; totUnCnfmCnt: string }>({
      user,
      reads: 'ALGetModularDeptList',
      forApp: true,
      datatypesName: 'alGetModularDeptList',
      action: `${SERVICES}/alGetModularDeptList/1.0`,
      languageCode: user.language,
      deviceId: '?',
    }),

  /** The modulars of a category, each with its place. */
  ALGetModularSectAndLocList: ({
    user,
    dept,
    catg,
    forApp,
  }: WrapperOptions & ForChange & { dept: Id; catg: Id }) =>
    askAislesWithInput({
      user,
      forApp,
      reads: 'ALGetModularSectAndLocList',
      action: '/StoreSystems/StoreServices/datatypes/ALGetModularSectAndLocList/',
      deviceId: 'MC40',
      fields: { dept: integer(dept), catg: integer(catg) },
      adapter: AisleLocationAdapterPublic.adaptALGetModularSectAndLocList,
    }),

  /** By hand, wherever its modulars stand. */
  ALConfirmModStatus: ({
    user,
    dept,
    catg,
    appName,
  }: WrapperOptions & { dept: Id; catg: Id; appName?: boolean }) =>
    askAislesWithInput({
      user,
      changes: 'ALConfirmModStatus',
      action: '/StoreSystems/StoreServices/datatypes/ALConfirmModStatus/',
      deviceId: differs({ soap: `MC40_${programOf(appName)}`, gateway: 'MC40' }),
      fields: { deptNbr: dept, catgNbr: catg },
    }),
}

/** One modular by its id, or several. */
export const modularsArray = (modulars: Id | readonly { ID: Id }[]) => ({
  Modulars: (typeof modulars === 'object' ? modulars : [{ ID: modulars }]).map(({ ID }) => ({
    modularSectionID: integer(ID),
  })),
})
