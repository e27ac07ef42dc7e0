/*
 * Answers the requests of section work: which sections are due for an audit, which items without
 * stock have not been scanned as outs, and which missing items are still to be fetched.
 * `store.sectionAudits` holds the ids of the modulars that are due, and finalizing a section takes
 * out those that stand in it. `store.gets` grows when a section work audit ends and shrinks when
 * hunts are cleared, so the two lists change independently. Finalizing also empties `store.outs`,
 * so the outs not yet scanned have to be asked for before that.
 */
import { itemOf, sectionWith } from '../back-end/known.ts'
import {
  Failure,
  gatewayOperation,
  restOperation,
  storeOperation,
  type Operation,
} from '../back-end/operation.ts'
import { needsOutLabel } from '../back-end/operations/out-scanner.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import type { Item, SalesFloorPlace } from '../store/item.ts'
import { modularId, placesOf, type Modular } from '../store/modulars.ts'
import type { Section } from '../store/places.ts'
import { isWithin } from '../store/sales-floor.ts'

/** An item that was missing on its shelf during section work and is to be fetched from elsewhere. */
interface Get {
  /** The audit that found it missing. */
  auditId: number
  itemNbr: string
  /**
   * Taken from the item's `acctDeptNbr`, and not from the modular on which the item was missing.
   */
  department: string
  /** Where the item is: "BR" in the backroom, "F" on a feature. */
  taskType: string
  /** Such as "01/31/2027". Without a day, it is listed every day. */
  day?: string
}

declare module '../store.ts' {
  interface Store {
    /** The ids of the modulars that are to be audited. */
    sectionAudits: string[]
    /**
     * An entry is found again by its audit, item and task type together, as one audit can add many
     * entries.
     */
    gets: Get[]
  }
}

export const flags = ['@UA-SEC-WRK', '@UA-CLOUD-PILOT']

/**
 * Both lists are derived from the given store, so its items and modulars have to be filled in
 * before this is called.
 */
export const records = ({ items, modulars }: Store): Pick<Store, 'sectionAudits' | 'gets'> => ({
  sectionAudits: newSectionAudits(modulars),
  gets: newGets(items),
})

export const operations = [
  storeOperation({
    path: '/mobility/getSectionAuditSummary',
    account: 'inventory',
    service: 'getSectionAuditSummary',
    request: 'getSectionAuditSummary(input)',
    gateway: ['ORU', '/getSectionAuditSummary'],
    reply: 'getSectionAuditSummaryResponse',
    /** Modulars in the same section count as one audit. */
    answer: (_, store) => ({
      sectionAuditList: {
        sectionAuditSummary: store.departments
          .map(({ number, description }) => {
            const due = sectionsToAudit(store, number)
            // Modulars that share a section put the same place into the set, and one that stands
            // nowhere stands for itself. Two modulars in one section and a third without a place
            // therefore make 2 audits.
            const sections = new Set(due.map(({ modular, place }) => place ?? modular))
            return { deptNbr: number, deptName: description, totalSectionAudits: sections.size }
          })
          .filter(({ totalSectionAudits }) => totalSectionAudits),
      },
    }),
  }),

  storeOperation({
    path: '/mobility/getSectionAuditDetails',
    account: 'inventory',
    service: 'getSectionAuditDetails',
    request: 'getSectionAuditDetails(coreInput allDepts modlrDeptNbrList(modlrDeptNbr*)?)',
    qualified: ['modlrDeptNbrList'],
    gateway: ['ORU', '/getSectionAuditDetails'],
    reply: 'getSectionAuditDetailsResponse',
    answer({ modlrDeptNbrList }, store) {
      const due = (modlrDeptNbrList.modlrDeptNbr as string[]).flatMap((dept) => sectionsToAudit(store, dept))
      // When nothing is due, the reply is an error block with code 0 and "SUCCESS" in place of an
      // empty list.
      if (!due.length) return { error: { code: 0, description: 'SUCCESS' } }
      // Unlike the summary, this gives an entry for each modular at each of its places, so two
      // modulars in one section are both listed. A modular without a place has no `zone`.
      return {
        salesFloorLocationsList: {
          salesFloorLocations: due.map(({ modular, place }) => ({
            auditStartTime: new Date().toISOString(),
            modlrDept: told(store, modular),
            zone: place && {
              zoneId: store.zones.find(({ zone }) => zone === place.zone)?.id,
              zoneName: place.zone,
              aisle: {
                aisleId: store.aisles.find((at) => at.zone === place.zone && at.aisle === place.aisle)?.id,
                aisleName: place.aisle,
                section: { sectionId: place.id, sectionName: place.section },
              },
            },
          })),
        },
      }
    },
  }),

  storeOperation({
    path: '/mobility/beginSectionAudit',
    account: 'inventoryStrict',
    service: 'beginSectionAudit',
    namespace: '/StoreSystems/StoreServices/datatypes/finalizeSectionAudit/1.0/',
    request: 'beginSectionAudit(coreInput zone(zoneId aisle(aisleId section(sectionId))))',
    gateway: ['ORU', '/beginSectionAudit'],
    reply: 'beginSectionAuditResponse',
    answer({ zone: { aisle } }, store) {
      const section = sectionWith(store, aisle.section.sectionId)
      // Whether a modular is due plays no part here, and beginning an audit records nothing in the
      // store. The audit stays due until it is finalized.
      const standing = store.modulars.filter((modular) => placesOf(store, modular).includes(section))
      if (!standing.length) throw new Failure(404, 'No modular stands there')
      // Taken once, so that all modulars of the section share the same start time.
      const auditStartTime = new Date().toISOString()
      return {
        sectionAuditList: {
          sectionAudit: standing.map((modular) => ({
            auditStartTime,
            salesFloorLocations: { modlrDept: told(store, modular) },
          })),
        },
      }
    },
  }),

  storeOperation({
    path: '/mobility/getOutsNotScannedInLocation',
    account: 'inventory',
    namespace: '/StoreSystems/StoreServices/datatypes/GetOutsNotScannedInLocation/1.0/',
    action:
      '/StoreSystems/StoreServices/wsdl/GetOutsNotScannedInLocation//1.0/soap11/GetOutsNotScannedInLocation',
    request: 'getOutsNotScannedInLocationRequest(input transactionID location(aisleLocation(sectionID)))',
    gateway: ['ORU', '/getOutsNotScannedInLocation'],
    reply: 'getOutsNotScannedInLocationResponse',
    answer({ transactionID, location }, store) {
      const section = sectionWith(store, location.aisleLocation.sectionID)
      const itemList = store.items.flatMap((item) => {
        // An item can have several places. The first one that belongs to a modular and lies within
        // the section is the one reported.
        const at = item.salesFloor.find((place) => place.modular && isWithin(section)(place))
        // Items that are not in this section, are in stock or have already been scanned as outs
        // are dropped, because `flatMap` adds nothing for an empty list.
        if (!at || item.onHandQty > 0 || store.outs.includes(item.itemNbr)) return []
        // The search above accepts only places with a modular, which the type checker cannot tell,
        // hence the `!`.
        const { category, section: id, position: sequenceNumber } = at.modular!
        return {
          itemDescription: item.description,
          upcNbr: item.upc,
          primeItemNbr: item.primeItemNbr,
          price: item.retail,
          printOutOfStockLabel: needsOutLabel(item),
          location: {
            modularLocation: {
              modularDepartment: { modularCategory: { number: category } },
              modularSection: { id, modularPosition: { sequenceNumber } },
            },
          },
        }
      })
      return { transactionID, itemList: { itemList } }
    },
  }),

  storeOperation({
    path: '/mobility/finalizeSectionAudit',
    account: 'inventoryStrict',
    service: 'finalizeSectionAudit',
    request:
      'finalizeSectionAudit(coreInput salesFloorLocations(zone(zoneId zoneName aisle(aisleId aisleName section(sectionId sectionName)))))',
    gateway: ['ORU', '/finalizeSectionAudit'],
    answer({ salesFloorLocations: { zone } }, store) {
      const section = sectionWith(store, zone.aisle.section.sectionId)
      const closed = store.modulars.filter((modular) => placesOf(store, modular).includes(section))
      const ids = closed.map(modularId)
      // The list names modulars and not places. A modular that stands in several sections is
      // therefore no longer due anywhere once one of them is finalized.
      store.sectionAudits = store.sectionAudits.filter((id) => !ids.includes(id))
      // The scanned outs are kept for the whole store, so the next audit starts with none,
      // whichever section it is for.
      store.outs = []
    },
  }),

  /** Ends the audit of a section. Its missing items are to be fetched from now on. */
  ...sectionWorkService('POST', '', ({ SectionWorkAudit: audit }, store) => {
    // Both the final status and an end date are required. Otherwise the request fails before any
    // get is added.
    if (audit.auditStatus !== 'F' || !audit.auditEndDate)
      throw new Failure(400, 'The section is still worked')
    // The 0 covers an empty list, for which `Math.max` alone would give minus infinity. Gets of
    // audits 1, 1 and 4 lead to 5, and no gets at all lead to 1.
    const auditId = 1 + Math.max(0, ...store.gets.map((get) => get.auditId))
    // Turns "2027-01-31T10:00:00.000Z" into "01/31/2027", the form in which the hunt operations
    // compare days. The time is cut off without any change of time zone.
    const day = audit.auditEndDate.replace(/^(\d+)-(\d+)-(\d+).*/, '$2/$3/$1')
    for (const { itemNumber, taskType } of audit.OutDetails) {
      const { itemNbr, acctDeptNbr: department } = itemOf(store, itemNumber)
      store.gets.push({ auditId, itemNbr, department, taskType, day })
    }
    return {}
  }),

  ...sectionWorkService('GET', '/huntDepartments', ({ auditDate }, { gets, departments }) => ({
    SectionWorkHunt: departments
      .map(({ number, description }) => ({
        departmentNo: Number(number),
        departmentDesc: description,
        count: gets.filter(isListed(number, auditDate)).length,
      }))
      .filter(({ count }) => count),
  })),

  ...sectionWorkService('GET', '/huntSectionByDepartments', ({ deptNumber, auditDate }, store) => ({
    SectionWorkHunt: store.gets
      .filter(isListed(deptNumber, auditDate))
      .map(({ auditId, itemNbr, taskType }) => {
        const { upc, description, shelfCapacityQty, salesFloor } = itemOf(store, itemNbr)
        // The first place counts as the item's home. In zone "A", aisle "12", section "3" it is
        // told as "A12-3". An item without a place still appears, but with neither aisle nor
        // position.
        const [home] = salesFloor
        return {
          auditId,
          itemNumber: Number(itemNbr),
          upcNumber: Number(upc),
          itemDescription: description,
          taskType,
          aisleLocationName: home && `${home.zone}${home.aisle}-${home.section}`,
          productPosition: home?.modular && positionOf(home.modular),
          shelfCapacity: shelfCapacityQty,
        }
      }),
  })),

  /** Clears all the given items, or none of them if one is unknown. */
  ...sectionWorkService('PUT', '/hunt', ({ SectionWorkHunt: cleared }, store) => {
    // Every get is looked up before any is removed, so a failure in here leaves `store.gets` as it
    // was.
    const gets = cleared.map(({ auditId, itemNumber, taskType, taskDate }: Fields) => {
      // The date is only checked for its form, down to the milliseconds and the "Z". It plays no
      // part in finding the get.
      if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(taskDate)) throw new Failure(400, 'When was that?')
      // The hunt list tells item numbers as numbers, which drops leading zeros. Comparing as
      // numbers lets 1234 find the item "001234".
      const isMeant = (get: Get) =>
        get.auditId === Number(auditId) &&
        Number(get.itemNbr) === Number(itemNumber) &&
        get.taskType === taskType
      const get = store.gets.find(isMeant)
      if (!get) throw new Failure(404, 'There is no such get')
      return get
    })
    // Removal goes by identity, so another get with the same audit, item and task type would stay.
    store.gets = store.gets.filter((get) => !gets.includes(get))
    return {}
  }),
]

/**
 * A get without a day takes on the date that is asked for and so always passes the comparison. One
 * with "01/31/2027" is listed for exactly that text.
 */
const isListed =
  (number: string, date: string) =>
  ({ department, day = date }: Get) =>
    department === number && day === date

/**
 * Pads each part to four digits: category "13", section "2" and position "5" become
 * "0013-0002-0005".
 */
const positionOf = ({ category, section, position }: NonNullable<SalesFloorPlace['modular']>) =>
  [category, section, position].map((number) => number.padStart(4, '0')).join('-')

/**
 * The category's name is the modular's description without a number at its end, so "TOYS 12" is
 * told as "TOYS". The department's name is left undefined if the store does not list the
 * department.
 */
const told = ({ departments }: Store, { department, category, description, section, planId }: Modular) => ({
  modlrDeptNbr: department,
  modlrDeptName: departments.find(({ number }) => number === department)?.description,
  modlrCatg: {
    modlrCatgNbr: category,
    modlrCatgName: description.replace(/ \d+$/, ''),
    modlrSection: { modlrSecNbr: section, modPlanID: planId },
  },
})

/** An operation of the service that records section work. */
function sectionWorkService(
  method: string,
  operation: string,
  answer: (fields: Fields, store: Store) => object,
): Operation[] {
  const path = `services/:country/:site/sectionwork${operation}`
  const ofStore = (fields: Fields, store: Store) => {
    const { country, site } = fields
    // Checked before the operation's own answer runs, so a request for another store can neither
    // read nor change anything here.
    if (country !== store.country || site !== store.site) throw new Failure(404, 'That is another store')
    return answer(fields, store)
  }
  // The same answer is offered on two routes, directly and through the gateway, whose path begins
  // with a slash. Callers have to spread the result into `operations`.
  return [
    restOperation({ domain: 'OruConfig', method, path, answer: ofStore }),
    gatewayOperation({ application: 'SW', method, path: `/${path}`, answer: ofStore }),
  ]
}

/** The modulars that are to be audited: some of three departments, and one that stands nowhere yet. */
const newSectionAudits = (modulars: Modular[]) =>
  modulars
    .filter(({ planId, section }) => ['31092', '31001', '31005'].includes(planId) && Number(section) < 4)
    .concat(modulars.find(({ planId }) => planId === '4921') ?? [])
    .map(modularId)

/**
 * These gets have no day and are thus listed for any date. An item that is both on a feature and
 * in the backroom is to be fetched from the feature.
 */
const newGets = (items: Item[]): Get[] =>
  items
    .filter(
      ({ acctDeptNbr, isOnFeature, backroomQty }) => acctDeptNbr === '13' && (isOnFeature || backroomQty),
    )
    .map(({ itemNbr, acctDeptNbr: department, isOnFeature }) => ({
      auditId: 1,
      itemNbr,
      department,
      taskType: isOnFeature ? 'F' : 'BR',
    }))

/** The modulars of a department that are to be audited, once for each place where they stand. */
function sectionsToAudit(store: Store, department: string): { modular: Modular; place?: Section }[] {
  const due = store.modulars.filter(
    (modular) => modular.department === department && store.sectionAudits.includes(modularId(modular)),
  )
  return due.flatMap((modular): { modular: Modular; place?: Section }[] => {
    const places = placesOf(store, modular)
    // A modular at two places gives two entries. One without a place still gives a single entry,
    // as it would otherwise vanish from the summary and the details.
    return places.length ? places.map((place) => ({ modular, place })) : [{ modular }]
  })
}
