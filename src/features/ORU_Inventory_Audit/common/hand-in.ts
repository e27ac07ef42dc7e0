import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { nameOfTask, placeOf, type CountTaskLocation } from './count-task'
import { loggedInAudit } from './logged-in-audit'

interface HandedIn extends Change {
  task: CountTaskLocation
}

/**
 * Finds out whether counts were recorded that were sent without an answer: the back end no longer lists their task.
 * Nobody else can have finished the task, because it is locked during the count.
 */
const handedIn = changesInDoubt<HandedIn>({ name: 'handedIn', now: ({ task }) => isToDo(task) })

const aboutOf = ({ fixtureType, location, seqNbr, gtin }: CountTaskLocation) =>
  [fixtureType, location, seqNbr, gtin].join(' ')

/** Submits the counts of a task. Resolves to undefined if no answer came, but the counts turn out to be recorded. */
export function handIn<T>({ ...task }: CountTaskLocation, send: () => Promise<T>): Promise<T | undefined> {
  const about = aboutOf(task)
  // After a second attempt, it is unknown which of the two has ended the task.
  const after = handedIn.all().some((one) => one.about === about) ? undefined : false
  return handedIn.make({ about, name: nameOfTask(task), before: true, after, task }, send)
}

/** Submits the counts that hold after an audit that differs from its precount. */
export const settleAudit = <T>(task: CountTaskLocation, send: () => Promise<T>) =>
  handIn({ ...task, taskType: 'RELEASE' }, send)

/** Called when the associate leaves the task. Whether its counts were recorded no longer matters. */
export const forgetHandIn = (task: CountTaskLocation) => handedIn.forget(aboutOf(task))

/**
 * Whether the task is still open, so that no colleague has finished it. If this associate has sent counts without an
 * answer, the next attempt finds out what became of them.
 */
export const isStillToDo = async (task: CountTaskLocation) =>
  handedIn.all().some(({ about }) => about === aboutOf(task)) || isToDo(task)

async function isToDo(task: CountTaskLocation): Promise<boolean> {
  const { taskType, fixtureType, gtin, location, seqNbr = 1 } = task
  const { deptNbr } = placeOf(task)
  if (taskType === 'RELEASE') {
    const precount = { ...placeOf(task), seqNbr }
    return (await loggedInAudit(AnnualAuditServices.GetCountMismatch, precount)).items.length > 0
  }
  if (taskType === 'MISSEDITEM') {
    const items = await loggedInAudit(AnnualAuditServices.GetLocationItemsMissed, { deptNbr })
    return items.some((item) => item.gtin === gtin)
  }
  const isPrecount = taskType === 'COUNT' || taskType === 'AUDIT'
  const tasks = isPrecount
    ? await loggedInAudit(AnnualAuditServices.GetPreCountLocations, { fixtureType, taskType })
    : (await loggedInAudit(AnnualAuditServices.GetLocationCount, { taskType, deptNbr })).tasks
  return tasks.some((one) => String(one.location) === location?.trim() && (one.seqNbr ?? 1) === seqNbr)
}
