import { InvAudit } from '../../common/inventory-audit.constant'

/** A task as the back end lists it. What is not known has no value. */
export interface AuditTask {
  /** "COUNT", "AUDIT", "RELEASE", "RECOUNT", "RECOUNTRELEASE" … */
  type: string
  /** "INITIAL", "INPROGRESS" or "COMPLETED". */
  status?: string
  /** A location number, or a tag's number. */
  location: number | string
  departmentId?: number | string
  fixtureType?: string
  seqNbr?: number
  barcodeId?: string
}

/** Tasks are sent with blanks around their texts, with nulls, and some with the number of their fixture. */
export function adaptTask(sent: object): AuditTask {
  const known = Object.entries(sent)
    .map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value])
    .filter(([, value]) => value !== null && value !== '')
  const task = Object.fromEntries(known)
  return { ...task, fixtureType: InvAudit.FixtureTypes[task.fixtureType] ?? task.fixtureType }
}
