import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled, type ServiceError } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** For a change. One that the associate gave up may have been made all the same. */
export const unconfirmedOr =
  <T>(whenRefused: (failure: unknown) => T) =>
  (failure: unknown) => {
    if (!wasCancelled(failure)) return whenRefused(failure)
    $kvToastr.success(text('locationNotConfirmed'), 5000)
  }

/** Said of a new zone or aisle. An empty reply has the same code, but as a number. */
export const alreadyExists = (failure: unknown) => (failure as ServiceError).errorCode === '-1'
