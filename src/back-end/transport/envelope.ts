/*
 * Builds the SOAP text of a request to the store's server: a security header for a service
 * account, then a body with the request's fields. `envelope` looks up the account in `accounts`,
 * whose entry chooses `plainHeader` or `strictHeader`, and lets `toXml` write the fields. Both
 * headers take the name and password from the settings.
 */
import { settings } from '@/core/settings'
import { toXml, type Fields, type Qualified } from './fields'
import { xml, type Xml } from './xml'

const SOAP = 'http://schemas.xmlsoap.org/soap/envelope/'
const ADDRESSING = 'http://www.w3.org/2005/08/addressing'
const WSS = 'http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss'
const SECURITY = `${WSS}-wssecurity-secext-1.0.xsd`
const UTILITY = `${WSS}-wssecurity-utility-1.0.xsd`
const PASSWORD_TEXT = `${WSS}-username-token-profile-1.0#PasswordText`

type AccountName = keyof typeof settings.accounts

/** The service accounts of the store's server. Operations differ in the security header that they expect. */
const accounts = {
  // The entries are functions, so the settings are read for each envelope and not when the module
  // loads.
  inventory: () => plainHeader('inventory', `SecurityToken-${settings.soapTokenId}`),
  // The same name and password as `inventory`, but in the strict form of the header.
  inventoryStrict: () => strictHeader('inventory'),
  backroom: () => strictHeader('backroom'),
  storeManagement: () => strictHeader('storeManagement', 'UsernameToken-27777512'),
  storeTouring: () => plainHeader('storeTouring', `SecurityToken-${settings.soapTokenId}`),
  storeTouringStrict: () => strictHeader('storeTouring', 'UsernameToken-27777511'),
  storeConfiguration: () => plainHeader('storeConfiguration'),
}

export type Account = keyof typeof accounts

interface EnvelopeOptions {
  account: Account
  namespace: string
  prefix?: string
  qualified?: Qualified
  fields: Fields
}

export function envelope({
  account,
  namespace,
  prefix = 'ns',
  qualified = [],
  fields,
}: EnvelopeOptions): string {
  const declared = xml`xmlns:soapenv="${SOAP}" xmlns:${prefix}="${namespace}"`
  // `toXml` must get the prefix that is declared above, or the elements would belong to no known
  // namespace. With the prefix "stor", the field `StoreConfiguration` becomes the element
  // stor:StoreConfiguration.
  const body = toXml(fields, prefix, qualified)
  return xml`<soapenv:Envelope ${declared}>${accounts[account]()}<soapenv:Body>${body}</soapenv:Body></soapenv:Envelope>`
    .text
}

function plainHeader(account: AccountName, id?: string): Xml {
  const { name, password } = settings.accounts[account]
  // Without an id, the attribute is left out. This header takes it from the addressing namespace,
  // the strict one from the utility namespace.
  const token = id ? xml` wsa:Id="${id}"` : xml``
  return xml`<soapenv:Header xmlns:wsa="${ADDRESSING}" xmlns:wsse="${SECURITY}"><wsse:Security><wsse:UsernameToken${token}><wsse:Username>${name}</wsse:Username><wsse:Password wsse:Type="${PASSWORD_TEXT}">${password}</wsse:Password></wsse:UsernameToken></wsse:Security></soapenv:Header>`
}

/** The attribute `mustUnderstand` tells the server to refuse the call if it can't read this header. */
function strictHeader(account: AccountName, id?: string): Xml {
  const { name, password } = settings.accounts[account]
  const token = id ? xml` wsu:Id="${id}"` : xml``
  // `wsu` is used before its declaration, which XML allows within one tag.
  return xml`<soapenv:Header xmlns:wsa="${ADDRESSING}"><wsse:Security soapenv:mustUnderstand="1" xmlns:wsse="${SECURITY}"><wsse:UsernameToken${token} xmlns:wsu="${UTILITY}"><wsse:Username>${name}</wsse:Username><wsse:Password Type="${PASSWORD_TEXT}">${password}</wsse:Password></wsse:UsernameToken></wsse:Security></soapenv:Header>`
}
