import { appScope } from '@/ORU_Mobile/core/app-scope'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import { LoggingServices, type Operation } from '@/ORU_SOAPClient/services/logging.service.public'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'

/** Runs a back-end call for the signed-in user, and tells the usage log of it with the request's fields. */
export function logged<Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> {
  const session = LoggingServices.StartSession()
  const result = session.callService(operation, { user: user.getUser(), ...fields } as Options)
  LoggingServices.LogEvent({ appSection: 'Counts', version: appScope.appVersion, ...fields }, session)
  return result
}

/** Waits for a change at the store. When it did not come about, the associate is told, unless they gave it up. */
export async function succeeds(change: Promise<unknown>, errorKey: string): Promise<boolean> {
  try {
    await $oruLoading.during(change)
    return true
  } catch (failure) {
    if (!wasCancelled(failure)) $kvToastr.success(text(errorKey), 5000)
    return false
  }
}
