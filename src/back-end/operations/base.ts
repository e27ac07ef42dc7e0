import { renewToken } from '../token'
import { buildUrl } from '../transport/addresses'
import { callCloudService, callRestService, type RestCallOptions } from '../transport/rest-call'
import { callService } from '../transport/soap-call'
import { loadTestResponse } from '../transport/test-response'
import { APIConnectService, type ApicCallOptions } from './api-connect'

/** The transports that all operations use. None of them repeats a request that may have arrived. */
export const BaseService = {
  buildUrl,
  callService,
  callRestService: <T = unknown>(options: RestCallOptions<T>) => callRestService<T>(options, renewToken),
  callCloudService,
  loadTestResponse,
  callAPICService<T = unknown>(options: ApicCallOptions<T>): Promise<T> {
    return APIConnectService.callAPICService(options)
  },
}
