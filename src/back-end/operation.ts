import { appScope } from '@/core/app-scope'
import type { Purpose } from '@/core/requests-under-way'
import { settings, type GatewayApplication } from '@/core/settings'
import type { UserDetails } from '@/core/user'
import { asFromStore } from './adapters/base'
import { BaseService } from './operations/base'
import type { DomainKey } from './transport/addresses'
import type { AdapterMethod, CallTimes } from './transport/call'
import { envelope, type Account } from './transport/envelope'
import { toJson, type Fields, type FieldValue, type Qualified } from './transport/fields'
import type { Headers } from './transport/http'
import type { RestCallOptions } from './transport/rest-call'

export { differs, filled, type FieldValue } from './transport/fields'
export { url } from './transport/url'

/** What every operation takes: the signed-in user, and its own fields. */
export interface WrapperOptions {
  user: UserDetails
}

/**
 * The element of the reply whose content is the result, told as what the call does. A reply without it has failed.
 * `true` takes the answer whole, where it has no element of its own or nobody knows its name; one that names an
 * error has failed.
 * What is read ends with the screen that asked for it; what changes something runs to its end.
 */
export type Does<Element> = { reads: Element; changes?: undefined } | { changes: Element; reads?: undefined }

export interface ForChange {
  /** Read for the app itself, or for a change that waits for it: it outlives the screen in front. */
  forApp?: true
}

interface AnyCall<T> extends ForChange {
  user: UserDetails
  /** Its path on the gateway, which stands in on a personal device. */
  gateway?: string
  application?: GatewayApplication
  /** Makes the result of the element's content. */
  adapter?: (content: any, times: CallTimes) => T
}

interface StoreCall<T> extends AnyCall<T> {
  /** On the store's server. */
  path: string
  account: Account
  /** The request's element and what it holds. */
  fields: Fields
  /** The elements whose children carry the operation's namespace too, or "all". */
  qualified?: Qualified
  prefix?: string
  /** Takes the gateway on a store device too. */
  viaGateway?: boolean
  headers?: Headers
}

/** Most operations name their service, which gives both texts; the others tell what is their own. */
type Wire =
  | { service: string; namespace?: string; action?: string }
  | { service?: undefined; namespace: string; action: string }

/** One operation of the store's server, or of the gateway on a personal device, from one list of fields. */
export function callStore<T = unknown>(call: StoreCall<T> & Wire & Does<string | true>): Promise<T> {
  const { user, path, gateway, application, fields, headers, viaGateway = appScope.isBYOD } = call
  const purpose = purposeOf(call)
  const adapterMethod = adapterOf(call)
  if (viaGateway && gateway) {
    return BaseService.callAPICService({
      user,
      application,
      servicePath: gateway,
      data: toJson(fields),
      additionalHeaders: headers,
      purpose,
      adapterMethod: (reply, times) => adapterMethod(asFromStore(reply), times),
    })
  }
  const { service, namespace = datatypes(service), action = wsdl(service) } = call
  return BaseService.callService({
    url: BaseService.buildUrl(user) + path,
    soapAction: settings.soapNamespace + action,
    data: envelope({ ...call, namespace: settings.soapNamespace + namespace }),
    additionalHeaders: headers,
    purpose,
    adapterMethod,
  })
}

type RestCall<T> = AnyCall<T> & Omit<RestCallOptions<T>, 'purpose' | 'adapterMethod'>

/** One operation of a REST service. */
export function callRest<T = unknown>(call: RestCall<T> & Does<string | true>): Promise<T> {
  const element = call.reads ?? call.changes
  const verdict = element === true ? call.verdict : element
  const told = { ...call, verdict, purpose: purposeOf(call), adapterMethod: adapterOf(call) }
  const { gateway, headers, dpdomain } = call
  if (gateway && appScope.isBYOD)
    return BaseService.callAPICService({ ...told, servicePath: gateway, additionalHeaders: headers })
  return isPlain(dpdomain) ? BaseService.callCloudService(told) : BaseService.callRestService(told)
}

/** The replenishment services ask for no headers. */
const isPlain = (domain: DomainKey) => domain === 'Pravon' || domain === 'Ostrel'

/** The block with which most requests begin: who asks, and for which store. */
export const input = (
  { userid, site, country }: UserDetails,
  more: { languageCode?: FieldValue; deviceId?: FieldValue } = {},
) => ({
  userId: userid,
  languageCode: more.languageCode ?? '101',
  store: { site, country },
  deviceId: more.deviceId,
})

/** All departments, or those with these numbers. */
export interface WantedDepartments {
  allDepts: boolean
  deptNbrs?: readonly string[]
}

export const departments = ({ allDepts, deptNbrs = [] }: WantedDepartments) => ({
  allDepts,
  deptList: allDepts ? undefined : { deptList: deptNbrs.map((deptNbr) => ({ deptNbr })) },
})

export const datatypes = (service = '') => `/StoreSystems/StoreServices/datatypes/${service}/1.0/`

const wsdl = (service = '') => `/StoreSystems/StoreServices/wsdl/${service}/1.0//soap11/${service}/${service}`

function purposeOf({ changes, forApp }: AnyCall<unknown> & Does<unknown>): Purpose | undefined {
  if (changes) return 'change'
  return forApp ? undefined : 'screen'
}

function adapterOf<T>({ reads, changes, adapter }: AnyCall<T> & Does<string | true>): AdapterMethod<T> {
  const name = reads ?? changes
  return (reply, times) => {
    if (name !== true && !(name in reply)) throw new Error(`the reply lacks ${name}`)
    const content = (name === true ? reply : reply[name]) ?? {}
    return adapter ? adapter(content, times) : content
  }
}
