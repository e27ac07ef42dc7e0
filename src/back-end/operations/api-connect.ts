import { $kvToastr } from '@/core/overlays/toastr'
import type { AbortHandle } from '@/core/requests-under-way'
import { settings, type GatewayApplication, type GatewaySettings } from '@/core/settings'
import { text } from '@/core/text'
import type { UserDetails } from '@/core/user'
import { fiveDigits, isInternalNetwork } from '../transport/addresses'
import { adapted, ended, inFlight, limited, type CallOptions } from '../transport/call'
import { sendHttp, withHeaders, type Headers, type HttpFailure, type HttpReply } from '../transport/http'
import { checkGatewayResponseForError, checkRestResponseForError } from '../transport/reply-check'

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
    const url = gateway.url && gateway.url + servicePath
    // The headers name the store. They are built now, because the associate may change stores before the token
    // arrives.
    const headers = headersOf(options, gateway)
    return inFlight(url, options, async (handle) => {
      let startTime = 0
      async function send(refused?: string): Promise<HttpReply> {
        // If the call is cancelled, it doesn't wait for the token. Later calls use the token all the same.
        const asked = url && validateAPIToken(application, gateway, handle, refused)
        const token = await Promise.race([asked, ended(handle)])
        const authorized = withHeaders({ Authorization: token ? `Bearer ${token}` : undefined }, headers)
        startTime = Date.now()
        try {
          return await sendHttp({ method, url, headers: authorized, data }, handle)
        } catch (failure) {
          // A request with a refused token has changed nothing, so it is safe to send it again with a new one.
          if ((failure as HttpFailure).status !== 401 || !token || refused) throw failure
          return send(token)
        }
      }
      const reply = await send()
      const isPage = options.responseType === 'any' && !!reply.text
      const error =
        (!isPage && checkRestResponseForError(reply.data)) ||
        checkGatewayResponseForError(reply.data, options.purpose)
      const times = { startTime, endTime: Date.now() }
      if (error) throw { ...error, ...times }
      return adapted(reply.data, adapterMethod, times)
    })
  },
}

const headersOf = ({ user, additionalHeaders }: ApicCallOptions<unknown>, gateway: GatewaySettings) =>
  withHeaders(
    {
      'Content-type': 'application/json',
      'KVT-API-KEY': gateway.clientId,
      'KVT-SVC-StoreNumber': fiveDigits(user.site),
      Accept: 'application/json',
      'KVT-SVC-COUNTRY': user.country,
    },
    additionalHeaders,
  )

/**
 * Returns a valid token, and never the one that the gateway has `refused`: the device's clock may have been changed, so
 * that an old token seems new. The internal network needs none.
 */
async function validateAPIToken(
  application: GatewayApplication,
  gateway: GatewaySettings,
  call: AbortHandle,
  refused?: string,
): Promise<string | undefined> {
  if (isInternalNetwork()) return
  const known = apiToken.get(application)
  const isYoung = known && (Date.now() - known.apiTokenTime) / 1000 <= TOKEN_SECONDS
  if (isYoung && known.apiAuthToken !== refused) return known.apiAuthToken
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
