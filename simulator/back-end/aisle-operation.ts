import type { Store } from '../store.ts'
import { storeOperation, type Operation } from './operation.ts'
import type { Fields } from './shape.ts'

interface AisleOperation {
  /** The content of the operation's element, after its `input`. */
  request?: string
  /** The same content on the gateway, if that names something differently. */
  gatewayRequest?: string
  action?: string
  /** Set if the app isn't promised the name of the reply's element, because it reads nothing there. */
  reply?: 'anyName'
  answer: (fields: Fields, store: Store) => object | void
  onGateway?: (answer: any) => object
}

interface ServiceOperation extends AisleOperation {
  /** Elements beside the operation's own element, and the gateway's names for them. */
  beside?: string
  gatewayBeside?: string
}

interface OperationWithInput extends AisleOperation {
  service?: string
  headers?: Record<string, string>
}

export const SERVICES = '/storesystems/backroom/ALServices'
export const SECOND_VERSION = { 'KVT-SVC-VERSION': '2' }

/** An operation in the namespace of the aisle-location services. */
export function aisleOperation(name: string, operation: ServiceOperation): Operation {
  const { request = '', gatewayRequest = request, beside = '', gatewayBeside = beside, ...rest } = operation
  return storeOperation({
    ...common(name),
    namespace: SERVICES,
    action: `${SERVICES}/${name}`,
    request: `${name}(${request}) ${beside}`,
    gatewayRequest: `${name}(${gatewayRequest}) ${gatewayBeside}`,
    qualified: 'all',
    headers: SECOND_VERSION,
    ...rest,
  })
}

/** An operation whose request begins with `input`: the user and the store. */
export function aisleOperationWithInput(name: string, operation: OperationWithInput): Operation {
  const { request = '', gatewayRequest = request, service = name, ...rest } = operation
  return storeOperation({
    ...common(name),
    service,
    action: `/StoreSystems/StoreServices/datatypes/${service}/1.0/`,
    ...rest,
    request: `${name}(input ${request})`,
    gatewayRequest: `${name}(input ${gatewayRequest})`,
    qualified: ['location', 'UPCs'],
  })
}

const common = (name: string) =>
  ({
    path: `/backroom/${name}`,
    account: 'backroom',
    gateway: ['AL', `/${name}`],
    reply: `${name}Response`,
  }) as const
