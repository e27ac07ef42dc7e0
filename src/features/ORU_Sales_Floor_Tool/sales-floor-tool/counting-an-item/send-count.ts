/*
 * Submits the quantities of a count and turns the reply into 'approved', 'pending' or, when
 * sending did not succeed, undefined. The request body is put together from the count, the
 * screen's opener and the caller's handing, and a failure is turned into a toast. The count object
 * is shared state: its progress, isUnclear and known fields change here, partly before the request
 * and partly after the reply.
 */
import { failedWith, type ServiceError } from '@/back-end/service-error'
import { hasFeature } from '@/core/app-config'
import { broadcast } from '@/core/events'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { ActivityServices, AUTO_APPROVE, type CountExceptionRequest } from '../../services/activity.service'
import { soFar } from '../department-counts/round-so-far'
import { setProgress, type Count } from './count'
import type { CountOpener } from './count-opener'

/** Approved at once, or waiting for a manager. */
type CountAnswer = 'approved' | 'pending'

interface Handing {
  /** The number by which the item was looked up. Only some counts send it. */
  upc?: string | number
  /** Whether the count is only saved for later. */
  isSaving?: boolean
}

/** Sends a count. If the store may not have recorded it, the associate can send it again. */
export async function sendCount(
  count: Count,
  opener: CountOpener,
  handing: Handing,
): Promise<CountAnswer | undefined> {
  // Taken before the wait, so an edit made meanwhile does not change what is noted as sent.
  const { salesFloorQty, backroomQty, info } = count
  let answer: CountAnswer | undefined
  setProgress(count, 'open')
  count.isUnclear = false
  // Noted before the request goes out, so the quantities are in the list even if no reply comes
  // back.
  count.known.push({ salesFloorQty, backroomQty })
  const change = async () => {
    const taken = await ActivityServices.WorkCountException(requestOf(count, opener, handing))
    count.progress = { step: 'sent', salesFloorQty, backroomQty }
    if (opener.isInCounts) soFar(info.itemNbr).counted = quantityOf(salesFloorQty)
    // The flag arrives as text. Any other value, or a reply without it, means 'pending'.
    answer = taken?.isItemAutoApproved === 'true' ? 'approved' : 'pending'
  }
  const tellWhy = (failure: unknown) => $kvToastr.error(reasonOf(failure, count), 5000)
  const lookAgain = () => {
    count.isUnclear = true
    broadcast('itemChanged', info.itemNbr)
  }
  const words = repeatable(info.description || info.itemNbr)
  return (await succeeds(words, change, tellWhy, { lookAgain, holdsScans: false })) ? answer : undefined
}

function requestOf(
  { info, salesFloorQty, backroomQty }: Count,
  { params, isBrief, isFromPriceChanges, countsByItem, countsBackroom }: CountOpener,
  { upc, isSaving = false }: Handing,
): CountExceptionRequest {
  // With isBrief set, countsByItem has no say here: the feature switch alone decides.
  const mayBeTakenAtOnce = isBrief ? !hasFeature('@UA-SF-CNT') : countsByItem
  // Spreading false adds nothing, so a key whose condition fails is absent from the request
  // instead of being sent as false.
  return {
    user: user.getUser(),
    upc,
    itemNbr: info.itemNbr,
    salesFloorQty,
    ...(countsBackroom && { backroomQty }),
    ...(isFromPriceChanges && { applicationName: params.applicationName }),
    ...(countsByItem && { createOnlySFCountRecord: isSaving }),
    ...(mayBeTakenAtOnce && { configName: AUTO_APPROVE }),
  }
}

function reasonOf(failure: unknown, { info }: Count) {
  const description = (failure as ServiceError).errorDesc?.toLowerCase()
  // Both the code 500 and this exact wording, compared in lower case, are needed. Any other
  // failure gets the general text.
  const isCompleted =
    failedWith(failure, 500) && description === 'dept is completed, uncomplete the dept first'
  return isCompleted ? text('errDeptCompleted', { '^^^': info.acctDeptNbr }) : text('errUpdates')
}
