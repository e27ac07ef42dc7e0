import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { nameOfTask, type CountTaskLocation } from '../../../common/count-task'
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

type Rows = readonly ListedTask[]

/** Reads again what is left to do, from the list in which a task was chosen. */
type ReadList = () => Promise<Rows>

/**
 * Takes a task into hand. The list may be old: only once the lock is granted, it is certain that nobody else ends the
 * task, and the list tells whether somebody has done so before. When it is not to be had, the list is shown anew.
 */
export async function takeListed(
  task: CountTaskLocation,
  row: ListedTask,
  read: ReadList,
  showAnew: () => Promise<Rows | undefined>,
): Promise<boolean> {
  const isLeft = screens.whetherLeft()
  if (await $invAuditLockOut.takeTask(task)) {
    const rows = await answerTo(read(), 'errLoading')
    if (!isLeft() && findIn(rows, row)) return true
    $invAuditLockOut.putBack(task)
    if (rows && !isLeft()) tellDone(task, showAnew)
    return false
  }
  if (isLeft()) return false
  // It knows who has the task since they took it.
  const rows = await showAnew()
  if (rows && !findIn(rows, row)) tellDone(task)
  else {
    const { lastChangeUserId } = findIn(rows, row) ?? row
    if (lastChangeUserId) refuse('lockedOutMsg', lastChangeUserId)
    else refuse('lockedByColleague')
  }
  return false
}

/** The same for a task that has no lock. */
export async function isListed(
  task: CountTaskLocation,
  row: ListedTask,
  read: ReadList,
  showAnew: () => unknown,
): Promise<boolean> {
  const rows = await answerTo(read(), 'errLoading')
  if (rows && !findIn(rows, row)) tellDone(task, showAnew)
  return !!findIn(rows, row)
}

/** What somebody else has done is no failure. */
function tellDone(task: CountTaskLocation, showAnew?: () => unknown) {
  $kvToastr.info(text('taskIsDone', { '^^^': nameOfTask(task) }), 5000)
  void showAnew?.()
}

const findIn = (rows: Rows = [], row: ListedTask) => rows.find((other) => isSameTask(other, row))

const isSameTask = (one: ListedTask, other: ListedTask) =>
  (['location', 'seqNbr', 'departmentId', 'gtin'] as const).every((name) => one[name] === other[name])
