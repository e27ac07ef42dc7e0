import type { UserDetails } from '@/core/user'
import { callStore, datatypes, differs, input, type Does } from './operation'
import { failedWith, hasStatus } from './service-error'
import type { Fields, FieldValue } from './transport/fields'
import type { Headers } from './transport/http'

/** Ids and numbers come as a scan or a reply had them. */
export type Id = string | number

/** What the operation reads or changes is its name on the server. */
type AisleCall<T> = Does<string> & {
  user: UserDetails
  forApp?: true
  action?: string
  fields?: Fields
  /** What stands beside the operation's own element. */
  beside?: Fields
  /** Nobody knows the name of its reply's element. */
  takesAnyReply?: true
  adapter?: (reply: any) => T
}

type AisleCallWithInput<T> = AisleCall<T> & {
  /** Where the request's namespace has another name than the operation. */
  datatypesName?: string
  /** Where the gateway writes the operation's name differently. */
  gatewayName?: string
  languageCode?: FieldValue
  deviceId: FieldValue
  /** The store's server calls Britain GB. So does the gateway, but not in every operation. */
  gatewaySaysUk?: boolean
  headers?: Headers
}

/** An operation on zones, aisles and sections, in the words of their own service. */
export function askAisles<T = unknown>(call: AisleCall<T>) {
  const { fields = {}, beside } = call
  const operation = nameOf(call)
  return callStore<T>({
    ...common(call),
    namespace: SERVICES,
    action: call.action ?? `/storesystems/backroom/${operation}`,
    prefix: 'als',
    qualified: 'all',
    headers: SECOND_VERSION,
    fields: { [operation]: fields, ...beside },
  })
}

/** One whose request tells who asks, and for which store. */
export function askAislesWithInput<T = unknown>(call: AisleCallWithInput<T>) {
  const name = nameOf(call)
  const { user, datatypesName = name, gatewayName = name, fields = {}, gatewaySaysUk, headers } = call
  const { site, country } = user
  const inSoap = country === 'UK' ? 'GB' : country
  const store = { site, country: differs({ soap: inSoap, gateway: gatewaySaysUk ? country : inSoap }) }
  const content = { input: { ...input(user, call), store }, ...fields }
  return callStore<T>({
    ...common(call),
    gateway: `/${gatewayName}`,
    namespace: datatypes(datatypesName),
    action: call.action ?? datatypes(datatypesName),
    qualified: Object.keys(fields),
    headers,
    fields:
      gatewayName === name
        ? { [name]: content }
        : { [name]: differs({ soap: content }), [gatewayName]: differs({ gateway: content }) },
  })
}

export const SERVICES = '/storesystems/backroom/ALServices'
export const SECOND_VERSION = { 'KVT-SVC-VERSION': '2' }

/** The program that asks, as the store's server knows it. */
export const programOf = (appName: boolean | undefined) => (appName ? 'Aisle_Location' : 'Oru')

/** Without the zeros in front, and whatever stands behind the digits. */
export const integer = (id: Id) => parseInt(String(id), 10)

/** Without the zeros in front. One that consists of zeros is still a number. */
export const withoutZeros = (id: Id) => String(id).replace(/^0+(?=.)/, '')

/** The back end reports an empty list as a failure. */
export async function noneIfEmpty<T>(list: Promise<T[]>): Promise<T[]> {
  try {
    return await list
  } catch (failure) {
    if (failedWith(failure, 100) || hasStatus(failure, 404)) return []
    throw failure
  }
}

const nameOf = ({ reads, changes }: Does<string>) => reads ?? changes

function common<T>(call: AisleCall<T>) {
  const { user, forApp, adapter, takesAnyReply } = call
  const response = takesAnyReply ?? `${nameOf(call)}Response`
  return {
    user,
    forApp,
    adapter,
    path: `/backroom/${nameOf(call)}`,
    account: 'backroom',
    gateway: `/${nameOf(call)}`,
    application: 'AL',
    ...(call.reads ? { reads: response } : { changes: response }),
  } as const
}
