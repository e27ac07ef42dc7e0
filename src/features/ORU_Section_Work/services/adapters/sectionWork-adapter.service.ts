import { list } from '@/back-end/adapters/base'
import { formatAisleFromObj, formatModularNbrFromObj, joinKnown, padLeft } from '@/core/formats/helpers'

/** A department with the number of its sections to audit. */
interface SectionAuditDeptSummary {
  nbr: string
  desc: string
  sections: number
}

/** A section of a shelf plan. */
export interface SectionAuditModular {
  auditStartTime?: string
  modlrDeptNbr: string
  modlrDeptName: string
  modlrCatgNbr: string
  modlrCatgName: string
  modlrSecNbr: string
  /** Some modulars have no plan. */
  modlrPlanID?: string
  /** The modular's department, category and section, such as "0007-0012-0003". */
  modCatSec: string
}

/** An entry of the audit list: all modulars in one section, or a single modular without a location. */
export interface SectionAuditEntry {
  /** The section's number and its name, such as "A12-3". Both are missing for a modular without a location. */
  sectionId?: string
  aisleLoc?: string
  modulars: SectionAuditModular[]
}

/** An item that is missing on its shelf, but was not scanned as an out. */
export interface OutNotScannedItem {
  itemDescription: string
  upcNbr: string
  primeItemNbr: string
  price: string
  printOutOfStockLabel: boolean
  /** The item's position, such as "0012-0003-0007". */
  modCatSec: string
}

/** A department with the number of its items to get. */
export interface HuntDepartmentCount {
  departmentNo: string | number
  departmentDesc: string
  count: number
}

/** An item that was missing during section work. An associate must fetch it or correct its on-hand quantity. */
export interface HuntEntry {
  /** The audit during which the item was missing. */
  auditId: string | number
  itemNumber: string | number
  upcNumber: string | number
  itemDescription: string
  taskType: string
  /** Undefined for a task type that this app doesn't support. */
  task?: HuntTask
  /** The shelf where the item belongs. */
  aisleLocationName?: string
  productPosition?: string
  shelfCapacity?: string | number
}

export type HuntTask = (typeof huntTasks)[keyof typeof huntTasks]

const huntTasks = {
  BR: 'ITEM_BIN',
  O: 'ITEM_OVERSTATED',
  F: 'ITEM_FEATURE',
  RD: 'ITEM_RECENTLY_DELIVERED',
  ML: 'ITEM_MULTIPLE_LOCATIONS',
  C: 'ITEM_RECALLED',
  D: 'ITEM_DELETED',
} as const

interface SentOut extends Omit<OutNotScannedItem, 'printOutOfStockLabel' | 'modCatSec'> {
  printOutOfStockLabel?: string
  location: {
    modularLocation: {
      modularDepartment: { modularCategory: { number: string } }
      modularSection: { id: string; modularPosition: { sequenceNumber: string } }
    }
  }
}

interface SentModular {
  modlrDept: {
    modlrDeptNbr: string
    modlrDeptName?: string
    modlrCatg: {
      modlrCatgNbr: string
      modlrCatgName?: string
      modlrSection: { modlrSecNbr: string; modPlanID?: string }
    }
  }
}

interface SentLocation extends SentModular {
  zone?: {
    zoneName?: string
    aisle: { aisleName?: string; section: { sectionId: string; sectionName?: string } }
  }
}

type OneOrMany<T> = T | T[]

interface SentHuntCount {
  departmentNo: string | number
  departmentDesc?: string | null
  count?: string | number | null
}

interface SentHunt extends Omit<HuntEntry, 'itemDescription' | 'task'> {
  itemDescription?: string | null
}

interface SentSummary {
  deptNbr: string
  deptName?: string
  totalSectionAudits?: string
}

export const SectionWorkAdapter = {
  adaptGetSectionAuditSummary: (reply: {
    sectionAuditList?: { sectionAuditSummary?: OneOrMany<SentSummary> }
  }): SectionAuditDeptSummary[] =>
    list<SentSummary>(reply.sectionAuditList?.sectionAuditSummary).map(
      ({ deptNbr, deptName = '', totalSectionAudits = 0 }) => ({
        nbr: deptNbr,
        desc: joinKnown(deptNbr, deptName.toLowerCase()),
        sections: Number(totalSectionAudits),
      }),
    ),

  adaptBeginSectionAudit(reply: {
    sectionAuditList?: {
      sectionAudit?: OneOrMany<{ auditStartTime: string; salesFloorLocations: SentModular }>
    }
  }): SectionAuditModular[] {
    const begun = list(reply.sectionAuditList?.sectionAudit)
    if (!begun.length) throw new Error('the reply lacks modulars')
    return begun.map(({ auditStartTime, salesFloorLocations }) => ({
      auditStartTime,
      ...readModular(salesFloorLocations),
    }))
  },

  adaptGetOutsNotScannedInLocation: (reply: {
    itemList?: { itemList?: OneOrMany<SentOut> }
  }): OutNotScannedItem[] =>
    list<SentOut>(reply.itemList?.itemList).map(({ location: { modularLocation }, ...item }) => {
      const { modularDepartment, modularSection } = modularLocation
      return {
        ...item,
        printOutOfStockLabel: item.printOutOfStockLabel === 'true',
        modCatSec: formatModularNbrFromObj({
          catgId: modularDepartment.modularCategory.number,
          sectionId: modularSection.id,
          sequenceNbr: modularSection.modularPosition.sequenceNumber,
        }),
      }
    }),

  adaptGetHuntDeptSummary: (reply: { SectionWorkHunt?: OneOrMany<SentHuntCount> }): HuntDepartmentCount[] =>
    list<SentHuntCount>(reply.SectionWorkHunt).map(({ departmentNo, departmentDesc, count }) => ({
      departmentNo,
      departmentDesc: departmentDesc ?? '',
      count: Number(count ?? 0),
    })),

  adaptHuntSectionByDepartments: (reply: { SectionWorkHunt?: OneOrMany<SentHunt> }): HuntEntry[] =>
    list<SentHunt>(reply.SectionWorkHunt).map((hunt) => ({
      ...hunt,
      itemDescription: hunt.itemDescription ?? String(hunt.itemNumber),
      task: huntTasks[hunt.taskType as keyof typeof huntTasks],
    })),

  /** Sorted by aisle. Modulars without a location come last. */
  adaptGetSectionAuditDetails(reply: {
    salesFloorLocationsList?: { salesFloorLocations?: OneOrMany<SentLocation> }
  }): SectionAuditEntry[] {
    const placed = new Map<string, SectionAuditEntry>()
    const others: SectionAuditEntry[] = []
    for (const location of list<SentLocation>(reply.salesFloorLocationsList?.salesFloorLocations)) {
      const modular = readModular(location)
      const aisleLoc = nameOf(location)
      const known = placed.get(aisleLoc)
      // A section can be worked even if its zone or aisle has no name.
      const sectionId = location.zone?.aisle.section.sectionId
      if (!aisleLoc) others.push({ sectionId, modulars: [modular] })
      else if (known) known.modulars.push(modular)
      else placed.set(aisleLoc, { sectionId, aisleLoc, modulars: [modular] })
    }
    for (const { modulars } of placed.values()) modulars.sort(by(numbersOf))
    return [
      ...[...placed.values()].sort(by(({ aisleLoc }) => aisleLoc!, { numeric: true })),
      ...others.sort(by(({ modulars }) => modulars[0]!.modCatSec)),
    ]
  },
}

function readModular({ modlrDept: { modlrDeptNbr, modlrDeptName = '', modlrCatg } }: SentModular) {
  const { modlrCatgNbr, modlrCatgName = '', modlrSection } = modlrCatg
  const { modlrSecNbr, modPlanID: modlrPlanID } = modlrSection
  const numbers = [modlrDeptNbr, modlrCatgNbr, modlrSecNbr]
  const modCatSec = numbers.map((number) => padLeft(number, 4, '0')).join('-')
  return { modlrDeptNbr, modlrDeptName, modlrCatgNbr, modlrCatgName, modlrSecNbr, modlrPlanID, modCatSec }
}

const nameOf = ({ zone }: SentLocation) =>
  formatAisleFromObj({
    zone: zone?.zoneName,
    aisle: zone?.aisle.aisleName,
    section: zone?.aisle.section.sectionName,
  })

/** Builds a sort key. It is compared as text, so category 12 comes before category 9. */
const numbersOf = ({ modlrDeptNbr, modlrCatgNbr, modlrSecNbr }: SectionAuditModular) =>
  [modlrDeptNbr, modlrCatgNbr, modlrSecNbr].join('-')

const by =
  <T>(textOf: (entry: T) => string, options?: Intl.CollatorOptions) =>
  (one: T, other: T) =>
    textOf(one).localeCompare(textOf(other), undefined, options)
