import { AbortHandle } from '@/core/requests-under-way'
import type { WrapperOptions } from '../operation'
import { buildUrl } from '../transport/addresses'
import { sendHttp } from '../transport/http'

/** No screen calls this operation. */
export const CheckBYODServicesPublic = {
  /** Asks the store's server for its health, and returns the whole reply. */
  GetHealthCheck({ user }: WrapperOptions) {
    return sendHttp(
      { method: 'GET', url: `${buildUrl(user, true)}/MobileDMAdmin/healthcheck` },
      new AbortHandle(),
    )
  },
}
