import { screens } from '@/core/screens/screens'
import type { CountTaskLocation } from '../../../common/count-task'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { refuse } from '../../../common/refuse'
import { displayOfFixture, displayOfRecount } from '../../../common/tag-location'
import type { AuditTask, MissedItem } from '../../../services/adapters/audit-task'
import type { TagZone } from '../../../services/task.operations'

/** A task as a list shows it. */
export type ListedTask = Partial<AuditTask & MissedItem> & { deptDesc?: string; zone?: TagZone }

/** The row's task as the next screens know it. */
export const taskOf = ({ location = '', departmentId, instrTxt, itemIndicator, ...row }: ListedTask) =>
  ({
    fixtureType: row.fixtureType ?? '',
    departmentId: departmentId ?? null,
    deptDesc: row.deptDesc,
    locationName: row.locationName,
    locationType: row.locationType,
    location: String(location),
    taskType: row.type ?? '',
    seqNbr: row.seqNbr,
    comment: instrTxt,
    indicator: itemIndicator,
    barcodeId: row.barcodeId,
    status: row.status,
    locationDisplayStatus: displayOfFixture(row.fixtureType ?? ''),
  }) satisfies CountTaskLocation

/** The same of a tag, or of a precount, that is counted once more. */
export const recountOf = (row: ListedTask): CountTaskLocation => ({
  ...taskOf(row),
  seqNbr: row.seqNbr ?? 1,
  taskName: row.taskName,
  isKRecount: isKRecount(row),
  zone: row.zone?.zoneName,
  locationDisplayStatus: displayOfRecount(row.zone),
})

/** Whether a precount is recounted, not a tag. */
export const isKRecount = ({ taskName = '' }: ListedTask) => taskName.toUpperCase() === 'KRECOUNT'

/** Takes a task into hand. When somebody else has it, the list is asked for anew: it knows who since they took it. */
export async function takeListed(
  task: CountTaskLocation,
  row: ListedTask,
  askAnew: () => Promise<readonly ListedTask[] | undefined>,
): Promise<boolean> {
  const isLeft = screens.whetherLeft()
  if (await $invAuditLockOut.takeTask(task)) return true
  if (isLeft()) return false
  const rows = (await askAnew()) ?? []
  const { lastChangeUserId = '' } = rows.find((other) => isSameTask(other, row)) ?? row
  refuse('lockedOutMsg', lastChangeUserId)
  return false
}

const isSameTask = (one: ListedTask, other: ListedTask) =>
  (['location', 'seqNbr', 'departmentId', 'gtin'] as const).every((name) => one[name] === other[name])
