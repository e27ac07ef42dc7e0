import { failedWith, type ServiceError } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { ActivityServices, type CountExceptionRequest } from '../../services/activity.service'
import type { Count } from './count'

/** Taken at once, or waiting for a manager. */
type CountAnswer = 'approved' | 'pending'

/** Hands a count in. Unless the store has taken it for sure, the associate can hand it in again. */
export async function sendCount(
  count: Count,
  request: Omit<CountExceptionRequest, 'user'>,
): Promise<CountAnswer | undefined> {
  const { salesFloorQty, backroomQty, info } = count
  let answer: CountAnswer | undefined
  Object.assign(count, { isOpen: true, isUnclear: false })
  count.known.push({ salesFloorQty, backroomQty })
  const change = ActivityServices.WorkCountException({ user: user.getUser(), ...request }).then((taken) => {
    Object.assign(count, { sent: { salesFloorQty, backroomQty }, isOpen: false })
    answer = taken?.isItemAutoApproved === 'true' ? 'approved' : 'pending'
  })
  const tellWhy = (failure: unknown) => $kvToastr.error(reasonOf(failure, count), 5000)
  const lookAgain = () => {
    count.isUnclear = true
    broadcast('itemChanged', info.itemNbr)
  }
  const words = repeatable(info.description || info.itemNbr)
  return (await succeeds(words, change, tellWhy, { lookAgain })) ? answer : undefined
}

function reasonOf(failure: unknown, { info }: Count) {
  const description = (failure as ServiceError).errorDesc?.toLowerCase()
  const isCompleted =
    failedWith(failure, 500) && description === 'dept is completed, uncomplete the dept first'
  return isCompleted ? text('errDeptCompleted', { '^^^': info.acctDeptNbr }) : text('errUpdates')
}
