import { callRest } from '@/back-end/operation'
import { checkRestResponseForRefusal } from '@/back-end/transport/reply-check'
import type { UserDetails } from '@/core/user'
import { entries } from './adapters/entries'
import { inAudit } from './audit-call'

interface Submission {
  task: object
  ignoreDefaultHeaders?: boolean
}

/** The data for the label of a place. */
interface Label {
  barCode?: string
  seqNumber?: number
}

/** Submits the counts of a place, or assigns its precount. */
export async function submitTask(
  user: UserDetails,
  deptNumber: number | undefined,
  { task, ...call }: Submission,
): Promise<Label> {
  const submission = await callRest<{ deptLocation?: { locations?: Label } }>({
    user,
    ...inAudit('RestServices'),
    ...call,
    changes: 'auditTaskSubmission',
    method: 'POST',
    urlSuffix: '/audits',
    data: { auditTaskSubmission: { deptLocation: [{ deptNumber, locations: [task] }] } },
  })
  // The reply may have an error in place of the label.
  const refusal = checkRestResponseForRefusal(submission)
  if (refusal) throw refusal
  return entries(entries(submission.deptLocation)[0]?.locations)[0] ?? {}
}
