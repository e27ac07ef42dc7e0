import { callRest } from '@/back-end/operation'
import { checkForRefusal } from '@/back-end/transport/reply-check'
import type { UserDetails } from '@/core/user'
import { entries } from './adapters/entries'
import { inAudit } from './audit-call'

interface Submission {
  task: object
  ignoreDefaultHeaders?: boolean
}

/** What the label of a place shows. */
interface Label {
  barCode?: string
  seqNumber?: number
}

/** Hands in what was counted at a place, or is to be counted. */
export async function submitTask(
  user: UserDetails,
  deptNumber: number | undefined,
  { task, ...call }: Submission,
): Promise<Label> {
  const submission = await callRest<any>({
    user,
    ...inAudit('RestServices'),
    ...call,
    changes: 'auditTaskSubmission',
    method: 'POST',
    urlSuffix: '/audits',
    data: { auditTaskSubmission: { deptLocation: [{ deptNumber, locations: [task] }] } },
  })
  // An error may stand where the label would.
  const refusal = checkForRefusal(submission, 'change')
  if (refusal) throw refusal
  return entries(entries(submission.deptLocation)[0]?.locations)[0] ?? {}
}
