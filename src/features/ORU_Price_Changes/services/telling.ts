import type { WrapperOptions } from '@/back-end/operation'
import { LoggingServices, type Operation } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'

export const tell = (key: TextKey, duration = 4000) => $kvToastr.success(text(key), duration)
export const tellFailure = (key: TextKey, duration = 4000) => $kvToastr.error(text(key), duration)

/** Runs an operation for the signed-in user. The usage log tells of it, and with which code it failed. */
export async function toldOfPrices<Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  options: Omit<Options, 'user'>,
  fields: object = {},
): Promise<Result> {
  const session = LoggingServices.StartSession()
  const log = (outcome?: object) =>
    LoggingServices.LogEvent(
      { ...commonFields(), serviceName: operation.name, ...fields, ...outcome },
      session,
    )
  try {
    const result = await session.callService(operation, { ...options, user: user.getUser() } as Options)
    log()
    return result
  } catch (failure) {
    const { errorCode, status } = (failure ?? {}) as ServiceError
    log({ errorCode: errorCode ?? status })
    throw failure
  }
}

export const commonFields = () => ({
  appSection: 'Price Changes',
  application_name: 'PRICE_CHANGES',
  version: appScope.appVersion,
})
