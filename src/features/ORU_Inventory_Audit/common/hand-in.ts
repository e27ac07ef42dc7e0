import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { nameOfTask, placeOf, type CountTaskLocation } from './count-task'
import { loggedInAudit } from './logged-in-audit'

interface HandedIn extends Change {
  task: CountTaskLocation
}

/** A task is to be done until its counts are recorded. While it is counted it is locked, so nobody else ends it. */
const handedIn = changesInDoubt<HandedIn>({ name: 'handedIn', now: ({ task }) => isToDo(task) })

const aboutOf = ({ fixtureType, location, seqNbr, gtin }: CountTaskLocation) =>
  [fixtureType, location, seqNbr, gtin].join(' ')

/**
 * Hands in the counts of a task. Nothing is answered if no answer came, and they turn out to be recorded.
 */
export function handIn<T>({ ...task }: CountTaskLocation, send: () => Promise<T>): Promise<T | undefined> {
  const about = aboutOf(task)
  // Of a second try nobody can tell whether the task was ended by that one or by the first.
  const after = handedIn.all().some((one) => one.about === about) ? undefined : false
  return handedIn.make({ about, name: nameOfTask(task), before: true, after, task }, send)
}

/** The same for the counts that hold where an audit differs from its precount. */
export const settleAudit = <T>(task: CountTaskLocation, send: () => Promise<T>) =>
  handIn({ ...task, taskType: 'RELEASE' }, send)

/** The associate has left the task. */
export const forgetHandIn = (task: CountTaskLocation) => handedIn.forget(aboutOf(task))

/** Whether nobody else has ended the task. What this associate has sent unheard is settled by the next try. */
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
