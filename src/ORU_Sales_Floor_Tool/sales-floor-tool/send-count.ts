import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { failedWith, wasCancelled, type ServiceError } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { ActivityServices, type CountExceptionRequest } from '../services/activity.service'
import type { Count } from './count'

/** Taken at once, waiting for a manager, not taken, or given up by the associate while it was on its way. */
export type CountAnswer = 'approved' | 'pending' | 'refused' | 'cancelled'

/** Hands a count in. The associate is told of a refusal, and nothing of the count is kept then. */
export async function sendCount(
  count: Count,
  request: Omit<CountExceptionRequest, 'user'>,
): Promise<CountAnswer> {
  const { salesFloorQty, backroomQty } = count
  Object.assign(count, { isRefused: false, isUnconfirmed: false })
  try {
    const call = ActivityServices.WorkCountException({ user: user.getUser(), ...request })
    const answer = await $oruLoading.during(call)
    count.sent = { salesFloorQty, backroomQty }
    return answer?.isItemAutoApproved === 'true' ? 'approved' : 'pending'
  } catch (failure) {
    if (wasCancelled(failure)) {
      count.isUnconfirmed = true
      return 'cancelled'
    }
    count.isRefused = true
    const { acctDeptNbr } = count.info
    const isCompleted =
      failedWith(failure, 500) && isSaidOf(failure, 'dept is completed, uncomplete the dept first')
    $kvToastr.success(
      isCompleted ? text('errDeptCompleted', { '^^^': acctDeptNbr }) : text('errUpdates'),
      5000,
    )
    return 'refused'
  }
}

const isSaidOf = (failure: unknown, description: string) =>
  (failure as ServiceError).errorDesc?.toLowerCase() === description
