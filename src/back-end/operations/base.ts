import { renewToken } from '../token'
import { buildUrl } from '../transport/addresses'
import { callCloudService, callRestService, type RestCallOptions } from '../transport/rest-call'
import { callService } from '../transport/soap-call'
import { loadTestResponse } from '../transport/test-response'
import { APIConnectService, type ApicCallOptions } from './api-connect'

/** The transports under every back-end wrapper. None sends a call twice that may have arrived. */
export const BaseService = {
  buildUrl,
  callService,
  callRestService: <T = any>(options: RestCallOptions<T>) => callRestService<T>(options, renewToken),
  callCloudService,
  loadTestResponse,
  callAPICService<T = any>(options: ApicCallOptions<T>): Promise<T> {
    return APIConnectService.callAPICService(options)
  },
}
