import type { Store } from '../../store.ts'
import { modularId, placeModular, placesOf, removeModular, type Modular } from '../../store/modulars.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperation, aisleOperationWithInput, SERVICES } from './aisle-operation.ts'
import { sectionWith } from './section-content.ts'

/** Shelf plans, and the sections of the sales floor that follow them. */
export const operations = [
  aisleOperation('ALGetSectionToModularAssignment', {
    action: `${SERVICES}/`,
    request: 'sectionID? modularSectionID?',
    answer({ sectionID }, store) {
      const section = sectionWith(store, sectionID)
      const SectionToModularAssignment = store.modulars
        .filter((modular) => placesOf(store, modular).includes(section))
        .map((modular) => ({
          sectionID,
          modularSectionID: modularId(modular),
          modPlanId: modular.planId,
          catgNbr: modular.category,
          deptNbr: modular.department,
          desc: modular.description,
          section: modular.section,
          effDate: modular.effective,
        }))
      if (!SectionToModularAssignment.length) throw new Failure(100, 'No records found')
      return {
        ALGetSectionToModularAssignmentResult: {
          arraySectionToModularAssignment: { SectionToModularAssignment },
        },
      }
    },
  }),

  aisleOperation('ALAssignModularToSection', {
    action: `${SERVICES}/`,
    request: 'sectionID ModularsArray(Modulars(modularSectionID)*) createPgmId createUserid',
    answer({ sectionID, ModularsArray }, store) {
      const section = sectionWith(store, sectionID)
      for (const modular of modularsWith(store, ModularsArray)) placeModular(store, modular, section)
      store.unconfirmedModulars = store.unconfirmedModulars.filter((category) => missing(store, category))
    },
  }),

  aisleOperation('ALRemoveAllModularsFromSection', {
    request: 'sectionID ModularsArray(Modulars(modularSectionID)*)',
    answer({ sectionID, ModularsArray }, store) {
      const section = sectionWith(store, sectionID)
      for (const modular of modularsWith(store, ModularsArray)) removeModular(store, modular, section)
    },
  }),

  aisleOperationWithInput('ALGetModularInfoByUPC', {
    request: 'UPCs(UPC*)',
    gatewayRequest: 'UPCs(UPC)*',
    answer: ({ UPCs }, store) => ({
      UPCs: upcsIn(UPCs).map((upc) => ({
        UPC: upc,
        ModularInfo: modularsOf(store, upc)
          .filter(({ effective }) => effective !== '*EXPIRED*')
          .map((modular) => ({
            modPlanID: modular.planId,
            modSection: modular.section,
            modCatgNbr: modular.category,
            modDeptNbr: modular.department,
            modDesc: modular.description,
            effDate: modular.effective,
          })),
      })),
    }),
  }),

  storeOperation({
    path: '/backroom/getLocationsByUPC',
    account: 'backroom',
    namespace: '/storesystems/backroom/aisleLocationServices',
    action: `${SERVICES}/aisleLocationServices`,
    request: 'getLocationsByUPC(storeNBR countryCD UPCs(UPC*))',
    qualified: 'all',
    gateway: ['AL', '/getLocationsByUPC'],
    reply: 'getLocationsByUPCResponse',
    answer: ({ UPCs }, store) => ({
      getLocationsByUPCResult: {
        byUPC: {
          LocationsByUPC: upcsIn(UPCs).map((upc) => ({
            upc,
            locations: {
              PositionData: modularsOf(store, upc).flatMap((modular) =>
                placesOf(store, modular).map(({ zone, aisle, section }) => ({
                  zoneID: zone,
                  aisleID: aisle,
                  sectionID: section,
                  effDate: modular.effective,
                  modulars: {
                    ModularData: {
                      modPlanID: modular.planId,
                      modSectionID: modular.section,
                      modCatNbr: modular.category,
                      modDeptNbr: modular.department,
                      modDesc: modular.description,
                      effectiveDate: modular.effective,
                    },
                  },
                })),
              ),
            },
          })),
        },
      },
    }),
  }),

  aisleOperationWithInput('ALGetModularDeptList', {
    service: 'alGetModularDeptList',
    action: `${SERVICES}/alGetModularDeptList/1.0`,
    answer(_, { departments, unconfirmedModulars: categories }) {
      const unconfirmed = (number: string) =>
        categories.filter(({ department }) => department === number).length
      return {
        ModularDeptResponse: departments
          .filter(({ number }) => unconfirmed(number))
          .map(({ number, description }) => ({
            dept: number,
            deptDesc: description,
            manualCnf: 0,
            noManConf: 'false',
            unassigned: 0,
            unconfirmed: unconfirmed(number),
          })),
        totUnCnfmCnt: categories.length,
      }
    },
  }),

  aisleOperationWithInput('ALGetModularCatgList', {
    action: '/ALGetModularDeptList/ALGetModularCatgList/1.0',
    request: 'deptNbr',
    answer: ({ deptNbr }, store) => ({
      modularCatg: store.unconfirmedModulars
        .filter(({ department }) => department === deptNbr)
        .map((category) => ({
          catgNbr: category.category,
          catgDesc: category.description,
          unAssgndSecCnt: missing(store, category),
        })),
    }),
  }),

  aisleOperationWithInput('ALGetModularSectAndLocList', {
    action: '/StoreSystems/StoreServices/datatypes/ALGetModularSectAndLocList/',
    request: 'dept catg',
    answer: ({ catg }, store) => ({
      sectAndLocInfo: store.modulars
        .filter(({ category }) => category === catg)
        .flatMap((modular) => {
          const places = placesOf(store, modular)
          const named = places.map(({ id, zone, aisle, section }) => ({
            locationId: id,
            zoneName: zone,
            aisleName: aisle,
            sectionName: section,
          }))
          return (named.length ? named : [{ locationId: 0 }]).map((place) => ({
            objId: modularId(modular),
            ...place,
          }))
        }),
    }),
  }),

  aisleOperationWithInput('ALConfirmModStatus', {
    action: '/StoreSystems/StoreServices/datatypes/ALConfirmModStatus/',
    request: 'deptNbr catgNbr',
    answer({ deptNbr, catgNbr }, store) {
      const { unconfirmedModulars: categories } = store
      const confirmed = categories.findIndex(
        ({ department, category }) => department === deptNbr && Number(category) === Number(catgNbr),
      )
      if (confirmed < 0) throw new Failure(404, 'There is no such category')
      categories.splice(confirmed, 1)
    },
  }),
]

/** How many modulars of a category have no place. */
const missing = (store: Store, { category }: { category: string }) =>
  store.modulars.filter((modular) => modular.category === category && !placesOf(store, modular).length).length

function modularsWith({ modulars }: Store, { Modulars }: Fields): Modular[] {
  return (Modulars as Fields[]).map(({ modularSectionID }) => {
    const modular = modulars.find((one) => modularId(one) === modularSectionID)
    if (!modular) throw new Failure(404, 'There is no such modular')
    return modular
  })
}

const modularsOf = ({ modulars }: Store, upc: string) =>
  modulars.filter(({ upcs }) => upcs.some((one) => Number(one) === Number(upc)))

/** One record with a list, or a list of records with one each. */
const upcsIn = (UPCs: Fields | Fields[]): string[] => [UPCs].flat().flatMap(({ UPC }) => UPC)
