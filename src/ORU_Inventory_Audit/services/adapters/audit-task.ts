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
  /** What the associate is told to do. */
  instrTxt?: string
  /** "Y" for a task with a list of items. */
  itemIndicator?: 'Y' | 'N'
  /** Whoever holds it. */
  lastChangeUserId?: string
}

/** Tasks are sent with blanks around their texts, with nulls, and some with the number of their fixture. */
export function adaptTask(sent: object): AuditTask {
  const known = Object.entries(sent)
    .map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value])
    .filter(([, value]) => value !== null && value !== '')
  const task = Object.fromEntries(known)
  return { ...task, fixtureType: InvAudit.FixtureTypes[task.fixtureType] ?? task.fixtureType }
}
