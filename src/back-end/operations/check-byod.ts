import { AbortHandle } from '@/core/requests-under-way'
import type { WrapperOptions } from '../operation'
import { buildUrl } from '../transport/addresses'
import { sendHttp } from '../transport/http'

/** No screen uses it. */
export const CheckBYODServicesPublic = {
  /** Whether the store's own server is well: its whole answer. */
  GetHealthCheck({ user }: WrapperOptions) {
    return sendHttp(
      { method: 'GET', url: `${buildUrl(user, true)}/MobileDMAdmin/healthcheck` },
      new AbortHandle(),
    )
  },
}
