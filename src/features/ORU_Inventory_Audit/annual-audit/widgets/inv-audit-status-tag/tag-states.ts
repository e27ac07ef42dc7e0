import type { TextKey } from '@/core/text'
import type { TagStatus } from '../../../services/progress.operations'

/** The texts for the state of the service's count. */
export function countStates({ counted, deleted, voided }: TagStatus): TextKey[] {
  const states: TextKey[] = []
  if (deleted === 'Y') states.push('deleted')
  if (voided === 'Y') states.push('voided')
  return states.length ? states : [counted === 'N' ? 'notCounted' : 'counted']
}

/** The texts for the state of the store's recount. */
export function recountStates(tag: TagStatus): TextKey[] {
  const isDeleted = tag.deleted === 'Y'
  const isVoided = tag.voided === 'Y'
  const stands = !isDeleted && !isVoided
  const isNeeded = !isSet(tag.recountNotNeeded)
  const states: [TextKey, boolean][] = [
    ['notStartedTxt', isSet(tag.recountNotStarted) && stands],
    ['notGeneratedTxt', isSet(tag.recountNotGenerated) && stands],
    ['inProgressTxt', isSet(tag.recountInProgress) && stands],
    ['completed', isSet(tag.recountCompleted) && (isNeeded || !isDeleted || !isVoided)],
    ['notNeededTxt', !isNeeded],
    ['notGeneratedTxt', !isSet(tag.recountNotGenerated) && !hasRecount(tag)],
  ]
  return states.filter(([, holds]) => holds).map(([state]) => state)
}

/** Whether the tag has counts to show. */
export const hasDetails = (tag: TagStatus) => tag.counted !== 'N' && hasRecount(tag)

/** The number of recounts, and how many of them are done. */
export function recountsOf(tags: readonly TagStatus[]) {
  const done = tags.filter(({ recountCompleted }) => isSet(recountCompleted))
  const open = tags.filter(
    (tag) => !done.includes(tag) && (isSet(tag.recountNotStarted) || isSet(tag.recountInProgress)),
  )
  return { done: done.length, total: done.length + open.length }
}

const hasRecount = (tag: TagStatus) =>
  [tag.recountNotNeeded, tag.recountNotStarted, tag.recountCompleted, tag.recountInProgress].some(isSet)

const isSet = (flag?: number) => Number(flag) === 1
