/*
 * Posts one task to the audits service and returns the label data of its place. The task is
 * wrapped as the only location of a single department, and the adapter unwraps the reply along the
 * same path.
 */
import { list } from '@/back-end/adapters/base'
import { callRest } from '@/back-end/operation'
import type { UserDetails } from '@/core/user'
import { known } from './adapters/audit-task'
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
export const submitTask = (
  user: UserDetails,
  deptNumber: number | undefined,
  { task, ...call }: Submission,
): Promise<Label> =>
  callRest({
    user,
    ...inAudit('RestServices'),
    ...call,
    changes: 'auditTaskSubmission',
    method: 'POST',
    urlSuffix: '/audits',
    data: { auditTaskSubmission: { deptLocation: [{ deptNumber, locations: [task] }] } },
    // A reply without a department or location gives an empty label instead of an error, so
    // callers must expect both fields to be missing.
    adapter({ deptLocation }) {
      const [department] = list<any>(deptLocation)
      const [place] = list<object>(department?.locations)
      return known<Label>(place ?? {})
    },
  })
