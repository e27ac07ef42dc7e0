import { InvAudit } from '../../common/inventory-audit.constant'

/** A task from the back end. Unknown fields are undefined. */
export interface AuditTask {
  /** "COUNT", "AUDIT", "RELEASE", "RECOUNT", "RECOUNTRELEASE" … */
  type: string
  /** "INITIAL", "INPROGRESS" or "COMPLETED". */
  status?: string
  /** The number of a location or of a tag. */
  location: number | string
  locationName?: string
  locationType?: 'SF' | 'BR'
  departmentId?: number | string
  fixtureType?: string
  seqNbr?: number
  barcodeId?: string
  taskName?: string
  /** The category of the items that are audited. */
  catgName?: string
  /** The instruction for the associate. */
  instrTxt?: string
  /** "Y" if the task has a list of items. */
  itemIndicator?: 'Y' | 'N'
  /** The associate who has taken the task. */
  lastChangeUserId?: string
  /** An associate who is counting there without having taken the task. */
  activeUser?: string
  /** Only for a recount: the number of items for which the service and the store have different counts. */
  numberOfItems?: number
}

/** An item that nobody counted. */
export interface MissedItem extends Partial<AuditTask> {
  /** The GTIN with its check digit. */
  gtin: number
}

/** The count of an item under a precount's label. */
export interface PrecountQuantity extends AuditTask {
  /** The GTIN with its check digit. */
  gtin: number
  inventoryCount?: number
}

export const adaptQuantity = (sent: object): PrecountQuantity => {
  const { inventoryCount, pk, ...task } = adaptTask<any>(sent)
  const count = parseInt(inventoryCount, 10)
  return {
    ...task,
    fixtureType: task.fixtureType ?? adaptTask(pk ?? {}).fixtureType,
    inventoryCount: Number.isNaN(count) ? undefined : count,
  }
}

/** Some tasks arrive with a number instead of the name of their fixture type. */
export function adaptTask<Task extends Partial<AuditTask> = AuditTask>(sent: object): Task {
  const task = known<any>(sent)
  return { ...task, fixtureType: InvAudit.FixtureTypes[task.fixtureType] ?? task.fixtureType }
}

/** Removes blanks around texts, and drops empty and null fields. */
export function known<T>(sent: object): T {
  const values = Object.entries(sent)
    .map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value] as const)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => [name, inItsType(name, value)])
  return Object.fromEntries(values)
}

/** The services may send these numbers as texts, and these texts as numbers. */
const numbers = ['gtin', 'seqNbr', 'seqNumber', 'numberOfItems']
const texts = ['barcodeId', 'barCode', 'locationName', 'lastChangeUserId', 'userId']

function inItsType(name: string, value: unknown) {
  if (numbers.includes(name)) return Number(value)
  return texts.includes(name) ? String(value) : value
}
