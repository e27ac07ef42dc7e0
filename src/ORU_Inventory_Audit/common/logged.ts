import { appScope } from '@/ORU_Mobile/core/app-scope'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import { LoggingServices, type Operation } from '@/ORU_SOAPClient/services/logging.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'

/** Runs a back-end call for the signed-in user, and tells the usage log of it with the request's fields. */
export function logged<Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> {
  const session = LoggingServices.StartSession()
  const result = session.callService(operation, { user: user.getUser(), ...fields } as Options)
  LoggingServices.LogEvent(
    { appSection: 'Inventory Auditing', version: appScope.appVersion, ...fields },
    session,
  )
  return result
}
