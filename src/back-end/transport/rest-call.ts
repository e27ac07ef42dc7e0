import type { UserDetails } from '@/core/user'
import { getURL, isInternalNetwork, type DomainKey } from './addresses'
import { adapted, ended, inFlight, type CallOptions } from './call'
import { sendHttp, type Headers, type HttpFailure } from './http'
import { checkRestResponseForError, checkRestResponseForRefusal } from './reply-check'
import { signedHeaders, type SignedRequest } from './signed-headers'

export interface RestCallOptions<T> extends SignedRequest, CallOptions<T> {
  /**
   * Path and query. Write them with `url`, which encodes the values. Give a record if the internal network has
   * another path.
   */
  urlSuffix: string | { int: string; ext: string }
  data?: unknown
  /** "any" also accepts an empty reply. */
  responseType?: 'any'
}

interface CloudCallOptions<T> extends CallOptions<T> {
  dpdomain: DomainKey
  urlSuffix: RestCallOptions<T>['urlSuffix']
  method: string
  data?: unknown
  user?: UserDetails
  /** Returned in the failure record. */
  site?: string
}

/**
 * Calls a REST service with the headers that it expects. After the service has refused the associate's token,
 * `renewToken` gets a new one and tells whether there is one.
 */
export function callRestService<T = unknown>(
  options: RestCallOptions<T>,
  renewToken?: (associate: UserDetails, refused: string) => Promise<boolean>,
): Promise<T> {
  const { dpdomain, user, logMsg, responseType } = options
  const baseUrl = getURL(dpdomain, user.country)
  const path = pathOf(options)
  const headers = signedHeaders(options, path, baseUrl)
  const { token } = user
  return sendRest({
    ...options,
    baseUrl,
    path,
    headers,
    async renewHeaders() {
      const tellsWho = 'KVT-SVC-Userid' in headers
      return tellsWho && (await renewToken?.(user, token)) ? signedHeaders(options, path, baseUrl) : undefined
    },
    takesEmpty: !!logMsg || responseType === 'any',
    onFailure({ status, data, statusText }) {
      if (dpdomain === 'DownstockImageFailover' && status === 404) return
      return { errorCode: status, error: data, errorDesc: statusText }
    },
  })
}

/** Calls a REST service that expects no headers. */
export function callCloudService<T = unknown>(options: CloudCallOptions<T>): Promise<T> {
  return sendRest({
    ...options,
    baseUrl: getURL(options.dpdomain, options.user?.country),
    path: pathOf(options),
    onFailure: () => ({
      errorCode: '500',
      error: 'Check if store is test/ Store or Club must be prod',
      site: options.site,
    }),
  })
}

interface RestCall<T> extends CallOptions<T> {
  method: string
  baseUrl: string
  path: string
  headers?: Headers
  /**
   * Called after the service refused the associate's token. Returns new headers, or undefined if there is no new
   * token.
   */
  renewHeaders?: () => Promise<Headers | undefined>
  data?: unknown
  takesEmpty?: boolean
  /**
   * Returns the failure record of the call. If it returns undefined, the call resolves to undefined instead of
   * failing.
   */
  onFailure: (failure: HttpFailure) => object | undefined
}

function sendRest<T>(call: RestCall<T>) {
  const { method, baseUrl, path, headers, renewHeaders, data, takesEmpty, adapterMethod, onFailure } = call
  const url = baseUrl && baseUrl + path
  return inFlight(url, call, async (handle) => {
    const startTime = Date.now()
    const send = (signed?: Headers) => sendHttp({ method, url, headers: signed, data }, handle)
    /** A request with a refused token has changed nothing yet, so it is safe to send it again with a new token. */
    async function sendAgain(failure: HttpFailure) {
      if (failure.status !== 401) throw failure
      const renewed = await Promise.race([renewHeaders?.(), ended(handle)])
      // If the call has ended meanwhile, `send` fails and marks it as unsent.
      if (!renewed && !handle.released) throw failure
      return send(renewed)
    }
    let reply: unknown
    try {
      reply = (await send(headers).catch(sendAgain)).data
    } catch (thrown) {
      const failure = thrown as HttpFailure
      const record = onFailure(failure)
      if (!record) return undefined as T
      const { aborted, unsent } = failure
      throw { ...record, ...(aborted && { aborted }), ...(unsent && { unsent }) }
    }
    const error = takesEmpty
      ? undefined
      : (checkRestResponseForError(reply) ?? checkRestResponseForRefusal(reply, call.purpose))
    if (error) throw error
    return adapted(reply, adapterMethod, { startTime, endTime: Date.now() }, 'Error running adapter')
  })
}

const pathOf = ({ urlSuffix }: Pick<RestCallOptions<unknown>, 'urlSuffix'>) =>
  asSent(typeof urlSuffix === 'string' ? urlSuffix : urlSuffix[isInternalNetwork() ? 'int' : 'ext'])

/** Encodes the characters that a web view would encode when it sends the request. Encoded ones stay as they are. */
const asSent = (path: string) =>
  encodeURI(path)
    .replace(/%25(?=[0-9A-F]{2})/gi, '%')
    .replace(/'/g, '%27')
