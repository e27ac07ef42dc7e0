import { InvAudit } from '../../common/inventory-audit.constant'

/** A task as the back end lists it. What is not known has no value. */
export interface AuditTask {
  /** "COUNT", "AUDIT", "RELEASE", "RECOUNT", "RECOUNTRELEASE" … */
  type: string
  /** "INITIAL", "INPROGRESS" or "COMPLETED". */
  status?: string
  /** A location number, or a tag's number. */
  location: number | string
  locationName?: string
  locationType?: 'SF' | 'BR'
  departmentId?: number | string
  fixtureType?: string
  seqNbr?: number
  barcodeId?: string
  taskName?: string
  /** Of the goods to be audited. */
  catgName?: string
  /** What the associate is told to do. */
  instrTxt?: string
  /** "Y" for a task with a list of items. */
  itemIndicator?: 'Y' | 'N'
  /** Whoever holds it. */
  lastChangeUserId?: string
  /** Whoever counts there without holding it. */
  activeUser?: string
  /** Of a recount: on how many items service and store disagree. */
  numberOfItems?: number
}

/** An item that nobody counted. */
export interface MissedItem extends Partial<AuditTask> {
  /** With its check digit. */
  gtin: number
}

/** What was counted of an item under a precount's label. */
export interface PrecountQuantity extends AuditTask {
  /** With its check digit. */
  gtin: number
  inventoryCount?: number
}

export const adaptQuantity = (sent: object): PrecountQuantity => {
  const { gtin, inventoryCount, pk, ...task } = adaptTask<any>(sent)
  const count = parseInt(inventoryCount, 10)
  return {
    ...task,
    fixtureType: task.fixtureType ?? adaptTask(pk ?? {}).fixtureType,
    gtin: Number(gtin),
    inventoryCount: Number.isNaN(count) ? undefined : count,
  }
}

/** Some tasks are sent with the number of their fixture. */
export function adaptTask<Task extends Partial<AuditTask> = AuditTask>(sent: object): Task {
  const task = known<any>(sent)
  return { ...task, fixtureType: InvAudit.FixtureTypes[task.fixtureType] ?? task.fixtureType }
}

/** Records are sent with blanks around their texts, and with nulls. */
export function known<T>(sent: object): T {
  const values = Object.entries(sent)
    .map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value])
    .filter(([, value]) => value !== null && value !== '')
  return Object.fromEntries(values)
}
