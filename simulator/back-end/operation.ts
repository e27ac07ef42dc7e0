import { json } from '../http.ts'
import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { passGate, type GatewayApplication } from './gateway.ts'
import { checkHeaders } from './headers.ts'
import { settings } from './settings.ts'
import { fieldsOfJson, fieldsOfXml, readShape, type Fields } from './shape.ts'
import { checkSignature } from './signature.ts'
import { readEnvelope, soapReply, type LoginName } from './soap.ts'

/** One operation of the back end: it answers what is meant for it, and leaves the rest to the others. */
export type Operation = (request: SimulatedRequest, store: Store) => SimulatedResponse | undefined

/** An operation that found no fault with the request, but with what it asks for. */
export class Failure extends Error {
  constructor(
    readonly code: string | number,
    readonly description: string,
  ) {
    super(description)
  }
}

/** A status of 0 stands for no answer at all. */
export const silence: SimulatedResponse = { status: 0, headers: {}, body: 'Nobody is there' }

interface StoreOperation {
  /** On the store's server. */
  path: string
  /** Another operation has the same path: an element that only this one's requests hold. */
  toldBy?: string
  account: LoginName
  /** Gives the usual namespace and action; the others are told. */
  service?: string
  namespace?: string
  action?: string
  /** The request's element and its content, see `Shape`. */
  request: string
  /** The elements whose children have the operation's namespace too; a single child is told as "parent/child". */
  qualified?: 'all' | readonly string[]
  headers?: Record<string, string>
  /** The same operation on the gateway: its application and path. */
  gateway?: readonly [application: GatewayApplication, path: string]
  /** Where the gateway names something differently. */
  gatewayRequest?: string
  /** The reply's element, whose content `answer` gives. */
  reply: string
  /** The gateway hands the server's reply on with its body around it. */
  isWrapped?: boolean
  /** The member of the gateway's answer that holds the reply, where it has one. */
  gatewayMember?: string
  /** What the gateway makes of the answer. */
  onGateway?: (answer: any) => object
  answer: (fields: Fields, store: Store) => object | void
}

/** Serves SOAP and the gateway alike. */
export function storeOperation(operation: StoreOperation): Operation {
  const { path, service, qualified = [], gateway, reply } = operation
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
    const result = answered(() => operation.answer(content, store))
    if (isSoap) return soapReply({ [reply]: result })
    const answer = { [reply]: operation.onGateway?.(result) ?? result }
    if (operation.gatewayMember) return json(asTexts({ [operation.gatewayMember]: answer }))
    return json(asTexts(operation.isWrapped ? { [reply]: { Body: answer } } : answer))
  }
}

interface GatewayOperation {
  application: GatewayApplication
  method: string
  /** Parts after ":" are fields, as in "/status/:store". */
  path: string
  /** Gets the fields of path, query and body. */
  answer: (fields: Fields, store: Store) => object | string | void
}

/** What only the gateway offers. */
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
  /** What the service asks for; the signing headers, unless told otherwise. */
  takes?: 'signature' | 'apimKey' | 'nothing'
  headers?: Record<string, string> | ((store: Store) => Record<string, string | undefined>)
  /** What the service looks at besides. */
  check?: (request: SimulatedRequest, store: Store) => void
  /** Gets the fields of path, query and body. */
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

/** Some requests call the country GB, others UK. */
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

/** The gateway makes its JSON of the server's XML, where everything is text. */
const asTexts = (content: object): object =>
  JSON.parse(JSON.stringify(content), (_, value) => (typeof value === 'object' ? value : String(value)))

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

/** A name that occurs more than once has a list. */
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

/** What such a service cannot do it says in the body of a refusal. */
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
    : json(content ?? {})
