import type { WrapperOptions } from '@/back-end/operation'
import { LoggingServices, type Operation } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { user } from '@/core/user'

interface Told {
  appPortion: string
  requestURL: string
  requestData: object
  [field: string]: unknown
}

/** Runs the requests of one task for the signed-in user, and writes each request and its reply to the usage log. */
export function toldCalls() {
  const session = LoggingServices.StartSession()

  return async <Options extends WrapperOptions, Result>(
    operation: Operation<Options, Result>,
    fields: Omit<Options, 'user'>,
    told: Told,
    /** Makes further fields of the log entry from the reply. */
    madeOf?: (answer: Result) => object,
  ): Promise<Result> => {
    const tell = (
      responseStatus: unknown,
      responseMessage: unknown,
      responseData: unknown,
      more: object = {},
    ) =>
      LoggingServices.LogEvent(
        {
          appSection: 'VESK_MOBILE',
          version: appScope.appVersion,
          ...told,
          responseStatus,
          responseMessage,
          responseData,
          ...more,
        },
        session,
      )
    try {
      const answer = await session.callService(operation, { user: user.getUser(), ...fields } as Options)
      tell(200, 'Success', answer, madeOf?.(answer))
      return answer
    } catch (failure) {
      tell((failure as ServiceError).errorCode, failure, failure)
      throw failure
    }
  }
}
