import { failedWith, wasCancelled, type ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { ActivityServices, type CountExceptionRequest } from '../../services/activity.service'
import type { Count } from './count'

/** Taken at once, or waiting for a manager. */
type CountAnswer = 'approved' | 'pending'

/** Hands a count in. When the store has not confirmed it, the associate is told, and can hand it in again. */
export async function sendCount(
  count: Count,
  request: Omit<CountExceptionRequest, 'user'>,
): Promise<CountAnswer | undefined> {
  const { salesFloorQty, backroomQty } = count
  try {
    const call = ActivityServices.WorkCountException({ user: user.getUser(), ...request })
    const answer = await $oruLoading.during(call)
    Object.assign(count, { sent: { salesFloorQty, backroomQty }, isUnconfirmed: false })
    return answer?.isItemAutoApproved === 'true' ? 'approved' : 'pending'
  } catch (failure) {
    count.isUnconfirmed = true
    if (!wasCancelled(failure)) $kvToastr.success(reasonOf(failure, count), 5000)
  }
}

function reasonOf(failure: unknown, { info }: Count) {
  const description = (failure as ServiceError).errorDesc?.toLowerCase()
  const isCompleted =
    failedWith(failure, 500) && description === 'dept is completed, uncomplete the dept first'
  return isCompleted ? text('errDeptCompleted', { '^^^': info.acctDeptNbr }) : text('errUpdates')
}
