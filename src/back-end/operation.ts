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

/** The parameters of every operation: the signed-in user, and the operation's own fields. */
export interface WrapperOptions {
  user: UserDetails
}

/**
 * An operation either `reads` or `changes`: a read is cancelled when its screen closes, and a change always runs to its
 * end. Both may name the element of the reply that holds the result, and `true` takes the whole reply. A change has
 * succeeded whatever its reply holds, so name an element only if something in it is read.
 */
export type Does<Element> = { reads: Element; changes?: undefined } | { changes: Element; reads?: undefined }

export interface ForChange {
  /**
   * Set for a read that the app itself or a change needs. Like a change, it goes on when the screen closes, or when the
   * associate cancels something else.
   */
  forApp?: true
}

interface AnyCall<T> extends ForChange {
  user: UserDetails
  /** The path on the gateway, which personal devices call instead of the store's server. */
  gateway?: string
  application?: GatewayApplication
  /** Turns the content of the reply's element into the result. */
  adapter?: (content: any, times: CallTimes) => T
}

interface StoreCall<T> extends AnyCall<T> {
  /** The path on the store's server. */
  path: string
  account: Account
  /** The request's element with its content. */
  fields: Fields
  /** The elements whose children carry the operation's namespace, too. "all" means every element. */
  qualified?: Qualified
  prefix?: string
  /** Uses the gateway on store devices, too. */
  viaGateway?: boolean
  headers?: Headers
}

/** The namespace and the SOAP action follow from the service's name. Operations that differ give their own. */
type Wire =
  | { service: string; namespace?: string; action?: string }
  | { service?: undefined; namespace: string; action: string }

/** Calls an operation of the store's server, or of the gateway on a personal device. Both get the same fields. */
export function callStore<T = unknown>(call: StoreCall<T> & Wire & Does<string | true>): Promise<T> {
  const { user, path, gateway, application, fields, headers, viaGateway = appScope.isBYOD } = call
  const purpose = purposeOf(call)
  const adapterMethod = adapterOf(call, 'complete')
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

/** Calls an operation of a REST service. These services leave out what is empty, so a missing element is no failure. */
export function callRest<T = unknown>(call: RestCall<T> & Does<string | true>): Promise<T> {
  const told = { ...call, purpose: purposeOf(call), adapterMethod: adapterOf(call) }
  const { gateway, headers, dpdomain } = call
  if (gateway && appScope.isBYOD)
    return BaseService.callAPICService({ ...told, servicePath: gateway, additionalHeaders: headers })
  return isPlain(dpdomain) ? BaseService.callCloudService(told) : BaseService.callRestService(told)
}

/** The replenishment services expect no headers. */
const isPlain = (domain: DomainKey) => domain === 'Pravon' || domain === 'Ostrel'

/** Most requests begin with this block. It names the associate and the store. */
export const input = (
  { userid, site, country }: UserDetails,
  more: { languageCode?: FieldValue; deviceId?: FieldValue } = {},
) => ({
  userId: userid,
  languageCode: more.languageCode ?? '101',
  store: { site, country },
  deviceId: more.deviceId,
})

/** Selects all departments, or those with these numbers. */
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

function purposeOf({ changes, forApp }: AnyCall<unknown> & Does<unknown>): Purpose {
  if (changes) return 'change'
  return forApp ? 'step' : 'screen'
}

/** What is missing in a reply is none. Only the store's server always sends the element that an operation reads. */
function adapterOf<T>(
  { reads, changes, adapter }: AnyCall<T> & Does<string | true>,
  replies?: 'complete',
): AdapterMethod<T> {
  const name = reads ?? changes
  return (reply, times) => {
    const record = Object(reply)
    if (reads && replies && name !== true && !(name in record)) throw new Error(`the reply lacks ${name}`)
    if (reads && typeof reply === 'string' && (name !== true || adapter))
      throw new Error('the reply is a text')
    const content = (name === true ? reply : record[name]) ?? {}
    return adapter ? adapter(content, times) : content
  }
}
