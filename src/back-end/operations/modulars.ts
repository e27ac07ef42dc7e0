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

/** Operations on modulars, the shelf plans that the sections of the sales floor follow. */
export const modularsOperations = {
  /** Lists the modulars of a section, or the sections of a modular. No screen asks for the latter. */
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

  /** Counts the modulars of each department that wait to be confirmed. */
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

  /** Lists the modulars of a category with their places. */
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

  /** Confirms all modulars of a category by hand. */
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

/** Takes the id of one modular, or a list. */
export const modularsArray = (modulars: Id | readonly { ID: Id }[]) => ({
  Modulars: (typeof modulars === 'object' ? modulars : [{ ID: modulars }]).map(({ ID }) => ({
    modularSectionID: integer(ID),
  })),
})
