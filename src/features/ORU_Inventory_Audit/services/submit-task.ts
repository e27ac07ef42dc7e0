import { callRest } from '@/back-end/operation'
import type { UserDetails } from '@/core/user'
import { entries } from './adapters/entries'
import { inAudit } from './audit-call'

interface Submission {
  task: object
  ignoreDefaultHeaders?: boolean
}

/** Hands in what was counted at a place, or is to be counted. Answers what the place's label shows. */
export const submitTask = (
  user: UserDetails,
  deptNumber: number | undefined,
  { task, ...call }: Submission,
) =>
  callRest<{ barCode?: string; seqNumber?: number }>({
    user,
    ...inAudit('RestServices'),
    ...call,
    changes: 'auditTaskSubmission',
    method: 'POST',
    urlSuffix: '/audits',
    data: { auditTaskSubmission: { deptLocation: [{ deptNumber, locations: [task] }] } },
    adapter({ error, deptLocation }) {
      if (error) throw new Error(`it was refused: ${error.description}`)
      return entries(entries(deptLocation)[0]?.locations)[0] ?? {}
    },
  })
