import type { UserDetails } from '@/core/user'
import { callStore, datatypes, differs, input, type Does } from './operation'
import { failedWith, hasStatus } from './service-error'
import type { Fields, FieldValue } from './transport/fields'
import type { Headers } from './transport/http'

/** An id or number as it came from a scan or a reply. */
export type Id = string | number

/** Here `reads` or `changes` is the name of the operation on the server. */
type AisleCall<T> = Does<string> & {
  user: UserDetails
  forApp?: true
  action?: string
  fields?: Fields
  /** Elements that the request holds beside the operation's own element. */
  beside?: Fields
  adapter?: (reply: any) => T
}

type AisleCallWithInput<T> = AisleCall<T> & {
  /** Set if the request's namespace has another name than the operation. */
  datatypesName?: string
  /** Set if the gateway spells the operation's name differently. */
  gatewayName?: string
  languageCode?: FieldValue
  deviceId: FieldValue
  /**
   * The store's server uses the country code GB for Britain. The gateway does too, except in the operations with this
   * flag.
   */
  gatewaySaysUk?: boolean
  headers?: Headers
}

/** Calls an operation of the service for zones, aisles and sections. */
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

/** Calls an operation of the same service whose request names the associate and the store. */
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

/** The name by which the store's server knows the calling program. */
export const programOf = (appName: boolean | undefined) => (appName ? 'Aisle_Location' : 'Oru')

/** Drops leading zeros, and all that follows the digits. */
export const integer = (id: Id) => parseInt(String(id), 10)

/** Drops leading zeros, but keeps the last digit if all are zeros. */
export const withoutZeros = (id: Id) => String(id).replace(/^0+(?=.)/, '')

/** Turns the failure by which this service reports an empty list into an empty list. */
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
  const { user, forApp, adapter } = call
  const response = `${nameOf(call)}Response`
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
