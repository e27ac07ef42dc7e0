import { appScope } from '@/ORU_Mobile/core/app-scope'
import type { UserDetails } from '@/ORU_Widgets_Components/components/user/user'
import { settings, type GatewayApplication } from '@/settings'
import { BaseAdapter } from './adapters/base-adapter.service'
import { BaseService } from './services/base.service'
import type { AdapterMethod, CallTimes } from './transport/call'
import { envelope, type Account } from './transport/envelope'
import { toJson, type Fields, type FieldValue, type Qualified } from './transport/fields'
import type { Headers } from './transport/http'

export { differs, filled } from './transport/fields'
export { url } from './transport/url'

/** What every operation takes: the signed-in user, and its own fields. */
export interface WrapperOptions {
  user: UserDetails
}

interface StoreCall<T> {
  user: UserDetails
  /** On the store's server. */
  path: string
  account: Account
  /** The request's element and what it holds. */
  fields: Fields
  /** The elements whose children carry the operation's namespace too, or "all". */
  qualified?: Qualified
  prefix?: string
  /** On the gateway, which stands in for the store's server on a personal device. */
  gateway?: string
  application?: GatewayApplication
  /** Takes the gateway on a store device too. */
  viaGateway?: boolean
  headers?: Headers
  /** The element of the reply that is the result, if there is one, or what the adapter makes the result of. */
  reply?: string
  adapter?: (reply: any, times: CallTimes, isRest: boolean) => T
}

/** Most operations name their service, which gives both texts; the others tell what is their own. */
type Wire =
  | { service: string; namespace?: string; action?: string }
  | { service?: undefined; namespace: string; action: string }

/** One operation of the store's server, or of the gateway on a personal device, from one list of fields. */
export function callStore<T = any>(call: StoreCall<T> & Wire): Promise<T> {
  const { user, path, gateway, application, fields, headers, viaGateway = appScope.isBYOD } = call
  const adapterMethod = adapterOf(call)
  if (viaGateway && gateway) {
    const data = toJson(fields)
    return BaseService.callAPICService({
      application,
      servicePath: gateway,
      user,
      data,
      additionalHeaders: headers,
      adapterMethod,
    })
  }
  const { service, namespace = datatypes(service), action = wsdl(service) } = call
  return BaseService.callService({
    url: BaseService.buildUrl(user) + path,
    soapAction: settings.soapNamespace + action,
    data: envelope({ ...call, namespace: settings.soapNamespace + namespace }),
    additionalHeaders: headers,
    adapterMethod,
  })
}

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

export const datatypes = (service = '') => `/StoreSystems/StoreServices/datatypes/${service}/1.0/`

const wsdl = (service = '') => `/StoreSystems/StoreServices/wsdl/${service}/1.0//soap11/${service}/${service}`

/** Both transports hand the adapter the same record. */
function adapterOf<T>({ reply: name, adapter }: StoreCall<T>): AdapterMethod<T> | undefined {
  if (!name && !adapter) return
  return (reply, isRest, startTime, endTime) => {
    const body = isRest ? reply : BaseAdapter.xml2json(reply).Body
    const result = name ? body[name] : body
    if (result === undefined && adapter) throw new Error(`the reply lacks ${name}`)
    return adapter ? adapter(result, { startTime, endTime }, isRest) : result
  }
}
