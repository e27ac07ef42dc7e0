import { $kvToastr } from '@/core/overlays/toastr'
import type { AbortHandle } from '@/core/requests-under-way'
import { settings, type GatewayApplication, type GatewaySettings } from '@/core/settings'
import { text } from '@/core/text'
import type { UserDetails } from '@/core/user'
import { fiveDigits, isInternalNetwork } from '../transport/addresses'
import { adapted, ended, inFlight, limited, type CallOptions } from '../transport/call'
import { sendHttp, withHeaders, type Headers, type HttpFailure } from '../transport/http'
import { checkResponseForError, checkRestResponseForError } from '../transport/reply-check'

export interface ApicCallOptions<T> extends CallOptions<T> {
  application?: GatewayApplication
  method?: string
  /** Path and query. Write them with `url`, which encodes the values. */
  servicePath: string
  data?: unknown
  /** "any" also accepts a web page as the reply. */
  responseType?: 'any'
  user: UserDetails
  additionalHeaders?: Headers
}

interface Token {
  apiTokenTime: number
  apiAuthToken: string
}

const TOKEN_SECONDS = 3500

/** Tokens belong to the app, not to an associate, so they are kept after a sign-out. */
const apiToken = new Map<GatewayApplication, Token>()

/** Calls the API gateway, which personal devices use instead of the store's server. */
export const APIConnectService = {
  callAPICService<T = unknown>(options: ApicCallOptions<T>): Promise<T> {
    const { application = 'ORU', method = 'POST', servicePath, data, adapterMethod } = options
    const gateway = settings.gateway[application]
    const url = gateway ? gateway.url + servicePath : undefined
    // The headers name the store. They are built now, because the associate may change stores before the token
    // arrives.
    const headers = headersOf(options, gateway)
    return inFlight(url, options, async (handle) => {
      // If the call is cancelled, it doesn't wait for the token. Later calls use the token all the same.
      const token =
        gateway && (await Promise.race([validateAPIToken(application, gateway, handle), ended(handle)]))
      const authorized = withHeaders({ Authorization: token ? `Bearer ${token}` : undefined }, headers)
      const startTime = Date.now()
      const reply = await sendHttp({ method, url, headers: authorized, data }, handle)
      const isPage = options.responseType === 'any' && !!reply.text
      const error = (!isPage && checkRestResponseForError(reply.data)) || checkResponseForError(reply.data)
      const times = { startTime, endTime: Date.now() }
      if (error) throw { ...error, ...times }
      return adapted(reply.data, adapterMethod, times)
    })
  },
}

const headersOf = ({ user, additionalHeaders }: ApicCallOptions<unknown>, gateway: GatewaySettings | null) =>
  withHeaders(
    {
      'Content-type': 'application/json',
      'KVT-API-KEY': gateway?.clientId,
      'KVT-SVC-StoreNumber': fiveDigits(user.site),
      Accept: 'application/json',
      'KVT-SVC-COUNTRY': user.country,
    },
    additionalHeaders,
  )

/** Returns a valid token. The internal network needs none. */
async function validateAPIToken(
  application: GatewayApplication,
  gateway: GatewaySettings,
  call: AbortHandle,
): Promise<string | undefined> {
  if (isInternalNetwork()) return
  const known = apiToken.get(application)
  if (known && (Date.now() - known.apiTokenTime) / 1000 <= TOKEN_SECONDS) return known.apiAuthToken
  try {
    const apiAuthToken = await getAPIToken(gateway)
    apiToken.set(application, { apiAuthToken, apiTokenTime: Date.now() })
    return apiAuthToken
  } catch (failure) {
    console.error('error occurred with the oauth service')
    const { unsent = true } = failure as HttpFailure
    if (!call.aborted && unsent !== 'offline') $kvToastr.error(text('errAuthenticateUser'))
    throw { ...(failure as HttpFailure), unsent }
  }
}

function getAPIToken({ tokenUrl, clientId, authorization, scope }: GatewaySettings): Promise<string> {
  const url = `${tokenUrl}/oauth/token?grant_type=client_credentials&scope=${scope}`
  return limited(url, async (handle) => {
    const headers = { 'KVT-API-KEY': clientId, Authorization: authorization }
    const reply = await sendHttp({ method: 'POST', url, headers }, handle)
    const { access_token } = reply.data as { access_token?: string }
    if (!access_token) throw { ...reply, config: { method: 'POST', url } } satisfies HttpFailure
    return access_token
  })
}
