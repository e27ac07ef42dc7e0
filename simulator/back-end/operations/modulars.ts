/*
 * Tells which modulars stand in which sections, assigns them, and tracks the categories still to
 * be confirmed. Placing modulars filters the store's unconfirmed list, and confirming a category
 * takes one entry out of it. The department list counts what remains there. The lookups derive
 * their rows from the store on each call, so they show earlier placements at once.
 */
import { modularId, placeModular, placesOf, withoutPlace } from '../../store/modulars.ts'
import { aisleOperation, aisleOperationWithInput, SERVICES } from '../aisle-operation.ts'
import { modularsWith, sectionWith } from '../known.ts'
import { Failure } from '../operation.ts'

/** The operations on modulars and on the sections where they stand. */
export const operations = [
  aisleOperation('ALGetSectionToModularAssignment', {
    action: `${SERVICES}/`,
    request: 'sectionID? modularSectionID?',
    answer({ sectionID, modularSectionID }, store) {
      // Only a modular without a section searches the whole store. In every other case the search
      // is confined to the one section that sectionWith returns.
      const sections = modularSectionID && !sectionID ? store.sections : [sectionWith(store, sectionID)]
      // Gives one row for each pairing of modular and place. A modular that stands in two sections
      // yields two rows when asked for alone, and one when a section is named as well. The
      // `includes` test compares objects, so placesOf must hand out the same section objects that
      // the store holds.
      const SectionToModularAssignment = store.modulars
        .filter((modular) => !modularSectionID || modularId(modular) === modularSectionID)
        .flatMap((modular) =>
          placesOf(store, modular)
            .filter((place) => sections.includes(place))
            .map(({ id }) => ({
              sectionID: id,
              modularSectionID: modularId(modular),
              modPlanId: modular.planId,
              catgNbr: modular.category,
              deptNbr: modular.department,
              desc: modular.description,
              section: modular.section,
              effDate: modular.effective,
            })),
        )
      // A modular that exists but stands in none of the chosen sections also ends here.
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
    reply: 'anyName',
    answer({ sectionID, ModularsArray }, store) {
      const section = sectionWith(store, sectionID)
      for (const modular of modularsWith(store, ModularsArray)) placeModular(store, modular, section)
      // This has to follow the loop, because withoutPlace must judge the store with the new
      // placements in it. Categories for which it no longer holds drop off the list.
      store.unconfirmedModulars = store.unconfirmedModulars.filter((category) =>
        withoutPlace(store, category),
      )
    },
  }),

  aisleOperationWithInput('ALGetModularDeptList', {
    service: 'alGetModularDeptList',
    action: `${SERVICES}/alGetModularDeptList/1.0`,
    answer(_, { departments, unconfirmedModulars: categories }) {
      // Serves as count and as filter: a count of 0 is falsy, so departments with nothing to
      // confirm are left out.
      const unconfirmed = (number: string) =>
        categories.filter(({ department }) => department === number).length
      // The total covers the whole list. Two categories in one department and one in another give
      // rows of 2 and 1 and a total of 3.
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
          // A modular without a place still gets one row, with locationId 0, so it does not vanish
          // from the list. One with two places gets two rows that share an objId.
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
    reply: 'anyName',
    answer({ deptNbr, catgNbr }, store) {
      const { unconfirmedModulars: categories } = store
      // The department must match as text, but the category matches as a number, so "042" finds
      // "42".
      const confirmed = categories.findIndex(
        ({ department, category }) => department === deptNbr && Number(category) === Number(catgNbr),
      )
      // Without this check, an index of -1 would make splice remove the last category.
      if (confirmed < 0) throw new Failure(404, 'There is no such category')
      categories.splice(confirmed, 1)
    },
  }),
]
