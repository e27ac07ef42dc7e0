import { json } from '../http.ts'
import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { passGate, type GatewayApplication } from './gateway.ts'
import { checkHeaders } from './headers.ts'
import { settings } from './settings.ts'
import { fieldsOfJson, fieldsOfXml, readShape, type Fields } from './shape.ts'
import { checkSignature } from './signature.ts'
import { readEnvelope, soapReply, type LoginName } from './soap.ts'

/** An operation of the back end. It returns undefined for a request that is meant for another operation. */
export type Operation = (request: SimulatedRequest, store: Store) => SimulatedResponse | undefined

/** The request is valid, but the operation can't do what it asks for. `Refusal` is for invalid requests. */
export class Failure extends Error {
  constructor(
    readonly code: string | number,
    readonly description: string,
  ) {
    super(description)
  }
}

/** Status 0 means that no reply comes at all. */
export const silence: SimulatedResponse = { status: 0, headers: {}, body: 'Nobody is there' }

interface StoreOperation {
  /** The path on the store's server. */
  path: string
  /** If two operations share a path: an element that only the requests of this one have. */
  toldBy?: string
  account: LoginName
  /** The service's name. `namespace` and `action` follow from it, unless they are given. */
  service?: string
  namespace?: string
  action?: string
  /** The request's element and its content, written as a `Shape`. */
  request: string
  /** The elements whose children are in the operation's namespace, too. "parent/child" names a single child. */
  qualified?: 'all' | readonly string[]
  headers?: Record<string, string>
  /** The application and path of the same operation on the gateway. */
  gateway?: readonly [application: GatewayApplication, path: string]
  /** The request on the gateway, if that names something differently. */
  gatewayRequest?: string
  /**
   * The reply's element, if the app is promised its name. `answer` returns its content. Without a name, a change that
   * returns nothing gets an empty reply.
   */
  reply?: string
  /** The gateway's reply has a `Body` around the content. */
  isWrapped?: boolean
  /** The member of the gateway's reply that holds the reply's element, if there is one. */
  gatewayMember?: string
  /** Changes the content for the gateway. */
  onGateway?: (answer: any) => object
  answer: (fields: Fields, store: Store) => object | void
}

/** An operation that the store's server offers over SOAP, and mostly the gateway as well. */
export function storeOperation(operation: StoreOperation): Operation {
  const { path, service, qualified = [], gateway, reply = 'anyName' } = operation
  const { namespace = `/StoreSystems/StoreServices/datatypes/${service}/1.0/` } = operation
  const { action = `/StoreSystems/StoreServices/wsdl/${service}/1.0//soap11/${service}/${service}` } =
    operation
  const shapes = readShape(operation.request)
  const gatewayShapes = operation.gatewayRequest ? readShape(operation.gatewayRequest) : shapes

  const overSoap = (request: SimulatedRequest): Fields => {
    const body = readEnvelope(request, settings.soapNamespace + action, operation.account)
    const isQualified = (parent: string, child: string) =>
      qualified === 'all' ||
      parent === 'Body' ||
      shapes.some(({ name }) => name === parent) ||
      qualified.includes(parent) ||
      qualified.includes(`${parent}/${child}`)
    return fieldsOfXml(body, shapes, (parent, child) =>
      isQualified(parent, child) ? settings.soapNamespace + namespace : '',
    )
  }

  return (request, store) => {
    const isSoap = request.url === inStoreServer(store) + path
    const isGateway = !!gateway && request.url === settings.gateway[gateway[0]].url + gateway[1]
    if (!isSoap && !isGateway) return
    if (operation.toldBy && !new RegExp(`${operation.toldBy}(>|":)`).test(request.body)) return
    if (isSoap && gateway && store.device === 'personal') return silence
    checkHeaders(request, operation.headers)
    if (isGateway) passGate(request, gateway[0], store)
    const fields = isSoap ? overSoap(request) : fieldsOfJson(readJson(request), gatewayShapes, 'the request')
    const content = Object.assign({ ...fields }, ...Object.values(fields)) as Fields
    checkInput(content.input ?? content.coreInput, store)
    const result = withRemark(bare(answered(() => operation.answer(content, store))))
    if (isSoap) return soapReply(operation.reply || Object.keys(result).length ? { [reply]: result } : {})
    const answer = { [reply]: operation.onGateway?.(result) ?? result }
    if (operation.gatewayMember) return json(asTexts({ [operation.gatewayMember]: answer }))
    return json(asTexts(operation.isWrapped ? { [reply]: { Body: answer } } : answer))
  }
}

interface GatewayOperation {
  application: GatewayApplication
  method: string
  /** Parts that begin with ":" become fields, as in "/status/:store". */
  path: string
  /** Receives the fields of path, query and body. */
  answer: (fields: Fields, store: Store) => object | string | void
}

/** An operation that only the gateway offers. */
export function gatewayOperation({ application, method, path, answer }: GatewayOperation): Operation {
  const read = pathReader(settings.gateway[application].url, path)
  return (request, store) => {
    const fields = request.method === method && read(request.url)
    if (!fields) return
    passGate(request, application, store)
    return plainOrJson(answer({ ...fields, ...(request.body && readJson(request)) }, store))
  }
}

interface RestOperation {
  domain: keyof typeof settings.services
  method: string
  path: string
  /** How the service checks the caller. The default is 'signature'. */
  takes?: 'signature' | 'apimKey' | 'nothing'
  headers?: Record<string, string> | ((store: Store) => Record<string, string | undefined>)
  /** Further checks of the request. */
  check?: (request: SimulatedRequest, store: Store) => void
  /** Receives the fields of path, query and body. */
  answer: (fields: Fields, store: Store, request: SimulatedRequest) => object | string | void
}

export function restOperation(operation: RestOperation): Operation {
  const { domain, method, path, takes = 'signature', headers, answer } = operation
  const { Vesk } = settings.services
  return (request, store) => {
    const baseUrl = domain === 'Vesk' ? Vesk[store.country === 'UK' ? 'uk' : 'us'] : settings.services[domain]
    const fields = request.method === method && pathReader(baseUrl, path)(request.url)
    if (!fields) return
    if (takes === 'signature') checkSignature(request, request.url.slice(baseUrl.length), store)
    if (takes === 'apimKey') checkHeaders(request, { 'kvt-api-key': settings.apimClientId })
    if (domain.startsWith('InvAudit')) checkHeaders(request, auditHeaders(store))
    checkHeaders(request, typeof headers === 'function' ? headers(store) : headers)
    operation.check?.(request, store)
    return restAnswer(() => answer({ ...fields, ...(request.body && readJson(request)) }, store, request))
  }
}

export function inStoreServer({ site, country }: Store) {
  const place = `s${site.padStart(5, '0').slice(-5)}.${inUrls(country)}`
  return `https://isp.${place}.${settings.storeDomain}:60402/services`
}

/** Addresses have "uk", while some requests call the country GB and others UK. */
const inUrls = (country: string) => (country === 'GB' ? 'uk' : country.toLowerCase())

const auditHeaders = ({ site, country }: Store) => ({
  storenumber: site,
  countrycode: country,
  division: '1',
})

function checkInput(input: Fields | undefined, { site, country }: Store) {
  if (!input) return
  const { userId, languageCode, store } = input
  if (!userId) throw new Refusal('The input names no user')
  if (!/^\d{3}$/.test(languageCode)) throw new Refusal(`"${languageCode}" is no language code`)
  if (store.site !== site || inUrls(store.country) !== inUrls(country))
    throw new Refusal(`This is store ${site} in ${country}, not ${store.site} in ${store.country}`)
}

/** The gateway converts the server's XML to JSON, so every value is a text. */
const asTexts = (content: object): object =>
  JSON.parse(JSON.stringify(content), (_, value) => (typeof value === 'object' ? value : String(value)))

/** The servers leave out what is empty. */
const bare = <T extends object>(content: T): T =>
  JSON.parse(JSON.stringify(content), (name, value) =>
    name && (value === null || value === '' || (Array.isArray(value) && !value.length)) ? undefined : value,
  )

/** The servers may remark on a success, too, in a record that looks like an error's. */
const withRemark = (content: object): object =>
  Array.isArray(content) ||
  !Object.keys(content).length ||
  /"(error|err|errorOccurr?ed|responseMessage)":/i.test(JSON.stringify(content))
    ? content
    : { error: { code: '100', description: 'Completed' }, ...content }

function answered(answer: () => object | void): object {
  try {
    return answer() ?? {}
  } catch (error) {
    if (!(error instanceof Failure)) throw error
    return { error: { code: error.code, description: error.description, success: 'false' } }
  }
}

function pathReader(baseUrl: string, path: string) {
  const names = [...path.matchAll(/:(\w+)/g)].map(([, name]) => name!)
  const pattern = new RegExp(`^${path.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replace(/:\w+/g, '([^/]+)')}$`)
  return (url: string): Fields | undefined => {
    if (!url.startsWith(baseUrl)) return
    const [pathname, query] = url.slice(baseUrl.length).split('?') as [string, string?]
    const found = pattern.exec(pathname)
    if (!found) return
    const parts = names.map((name, index) => [name, decodeURIComponent(found[index + 1]!)])
    return { ...readQuery(query), ...Object.fromEntries(parts) }
  }
}

/** A name that occurs more than once becomes a list. */
function readQuery(query: string | undefined): Fields {
  const values = new URLSearchParams(query)
  return Object.fromEntries(
    [...new Set(values.keys())].map((name) => {
      const all = values.getAll(name)
      return [name, all.length > 1 ? all : all[0]]
    }),
  )
}

export function readJson({ headers, body }: SimulatedRequest) {
  const type = headers['content-type']
  if (!type?.startsWith('application/json')) throw new Refusal(`JSON is application/json, not ${type}`, 415)
  try {
    return JSON.parse(body)
  } catch (error) {
    throw new Refusal(`The body is no JSON: ${(error as Error).message}`)
  }
}

/** REST services report a failure with status 412 and an error record. */
function restAnswer(answer: () => object | string | void): SimulatedResponse {
  try {
    return plainOrJson(answer())
  } catch (error) {
    if (!(error instanceof Failure)) throw error
    const { code, description } = error
    return { ...json({ error: { code, description } }), status: 412 }
  }
}

const plainOrJson = (content: object | string | void): SimulatedResponse =>
  typeof content === 'string'
    ? { status: 200, headers: { 'content-type': 'text/html; charset=utf-8' }, body: content }
    : json(withRemark(bare(content ?? {})))
