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

/** Turns a row of the list into the task that the counting screens take. */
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

/** Turns a row of the list into the recount of a tag or of a precount. */
export const recountOf = (row: ListedTask): CountTaskLocation => ({
  ...taskOf(row),
  seqNbr: row.seqNbr ?? 1,
  taskName: row.taskName,
  isKRecount: isKRecount(row),
  zone: row.zone?.zoneName,
  locationDisplayStatus: displayOfRecount(row.zone),
})

/** Whether the task is the recount of a precount. All other recounts belong to a tag. */
export const isKRecount = ({ taskName = '' }: ListedTask) => taskName.toUpperCase() === 'KRECOUNT'

type Rows = readonly ListedTask[]

/** Reads the tasks that are still open, from the list in which the associate chose one. */
type ReadList = () => Promise<Rows>

/**
 * Locks a task for the associate. The list on the screen may be old, so it is read again meanwhile: a colleague may have
 * finished the task. If the lock is refused, the screen shows the new list.
 */
export async function takeListed(
  task: CountTaskLocation,
  row: ListedTask,
  read: ReadList,
  showAnew: () => Promise<Rows | undefined>,
): Promise<boolean> {
  const isLeft = screens.whetherLeft()
  const [isTaken, rows] = await Promise.all([$invAuditLockOut.takeTask(task), answerTo(read(), 'errLoading')])
  if (isTaken) {
    if (!isLeft() && findIn(rows, row)) return true
    $invAuditLockOut.putBack(task)
    if (rows && !isLeft()) tellDone(task, showAnew)
    return false
  }
  if (isLeft()) return false
  // The new list names the colleague who has taken the task.
  const news = await showAnew()
  if (news && !findIn(news, row)) tellDone(task)
  else {
    const { lastChangeUserId } = findIn(news, row) ?? row
    if (lastChangeUserId) refuse('lockedOutMsg', lastChangeUserId)
    else refuse('lockedByColleague')
  }
  return false
}

/** Checks whether a task without a lock is still open. */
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

/** Says that a colleague has finished the task. A tip would go with the list, which closes if this was its last one. */
function tellDone(task: CountTaskLocation, showAnew?: () => unknown) {
  $kvToastr.success(text('taskIsDone', { '^^^': nameOfTask(task) }), 5000)
  void showAnew?.()
}

const findIn = (rows: Rows = [], row: ListedTask) => rows.find((other) => isSameTask(other, row))

const isSameTask = (one: ListedTask, other: ListedTask) =>
  (['location', 'seqNbr', 'departmentId', 'gtin'] as const).every((name) => one[name] === other[name])
