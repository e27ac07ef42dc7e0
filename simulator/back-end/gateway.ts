/*
 * Plays the gateway's access control in two steps that share the map of tokens. A client first
 * gets a token from giveToken; later requests bring it to passGate, which operations call once
 * they know that a request is theirs. Tokens live in memory, so they are gone when the module is
 * loaded again.
 */
import { json } from '../http.ts'
import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { checkHeaders } from './headers.ts'
import { settings } from './settings.ts'

export type GatewayApplication = keyof typeof settings.gateway

const TOKEN_SECONDS = 3600

/** The application and the start of each token, by token. */
const tokens = new Map<string, { application: string; since: number }>()

/** Issues a token to a client that sends its own credentials. */
export function giveToken({ method, url, headers }: SimulatedRequest): SimulatedResponse | undefined {
  const { origin, pathname, searchParams } = new URL(url)
  if (!pathname.endsWith('/oauth/token')) return
  const scope = searchParams.get('scope')
  // The address is compared without its query. The scope must fit too, so applications can share
  // one address.
  const found = Object.entries(settings.gateway).find(
    ([, row]) => `${row.tokenUrl}/oauth/token` === origin + pathname && row.scope === scope,
  )
  if (!found) throw new Refusal(`There is no scope ${scope} at ${pathname}`, 400)
  const [application, { clientId, authorization }] = found
  if (method !== 'POST') throw new Refusal(`A token is asked for with POST, not ${method}`, 405)
  if (searchParams.get('grant_type') !== 'client_credentials') throw new Refusal('Unknown grant type', 400)
  if (headers['kvt-api-key'] !== clientId || headers.authorization !== authorization)
    throw new Refusal(`Those are not the credentials of ${application}`, 401)
  // Tokens are not removed from the map, so the number keeps growing and no token repeats: AL-1,
  // then AL-2.
  const token = `${application}-${tokens.size + 1}`
  tokens.set(token, { application, since: Date.now() })
  return json({ access_token: token, token_type: 'Bearer', expires_in: TOKEN_SECONDS })
}

/** Refuses a request without a valid token, or with the headers of another store. */
export function passGate(
  request: SimulatedRequest,
  application: GatewayApplication,
  { site, country }: Store,
) {
  const { headers } = request
  // Without the header, the lookup is for "", which is no token, so the next line refuses it along
  // with tokens of other applications.
  const token = tokens.get(headers.authorization?.replace(/^Bearer /, '') ?? '')
  if (token?.application !== application) throw new Refusal(`That is no token for ${application}`, 401)
  // Date.now() counts milliseconds: a token passes up to an age of 3,600,000 and is refused after
  // that.
  if (Date.now() - token.since > TOKEN_SECONDS * 1000) throw new Refusal('The token has expired', 401)
  if (!headers['content-type']?.startsWith('application/json'))
    throw new Refusal(`The gateway takes application/json, not ${headers['content-type']}`, 415)
  // The store number has five digits: site "99" is sent as "00099", and of "123456" the last five
  // remain.
  checkHeaders(request, {
    'kvt-api-key': settings.gateway[application].clientId,
    'kvt-svc-storenumber': site.padStart(5, '0').slice(-5),
    'kvt-svc-country': country,
    accept: 'application/json',
  })
}
