/*
 * Checks a SOAP 1.1 request from the outside in and wraps replies in an envelope. `readEnvelope`
 * looks at the method, the content type, the action and the envelope, then has `logIn` check the
 * security header, and returns the body only after that. What a login must look like stands in the
 * table `logins`, from which an operation chooses by name. `soapReply` is independent of all this
 * and answers with status 200.
 */
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { settings } from './settings.ts'
import { child, readXml, writeXml, type XmlElement } from './xml.ts'

const SOAP = 'http://schemas.xmlsoap.org/soap/envelope/'
const ADDRESSING = 'http://www.w3.org/2005/08/addressing'
const OASIS = 'http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss'
const SECURITY = `${OASIS}-wssecurity-secext-1.0.xsd`
const UTILITY = `${OASIS}-wssecurity-utility-1.0.xsd`
/**
 * Unlike the names above this is no namespace, but the value that the password's `Type` attribute
 * must have.
 */
const PASSWORD_TEXT = `${OASIS}-username-token-profile-1.0#PasswordText`

interface Login {
  /**
   * Two logins may share an account and still differ in their header, as `inventory` and
   * `inventoryStrict` do.
   */
  account: keyof typeof settings.accounts
  /** The request sets `mustUnderstand`: the server has to refuse the header if it doesn't understand it. */
  isStrict: boolean
  /** The fixed id of the token, and the namespace of this attribute. */
  id?: [id: string, namespace: string]
}

const inventoryId: [string, string] = [`SecurityToken-${settings.soapTokenId}`, ADDRESSING]

/**
 * `satisfies` checks each entry but keeps the names as literal types, from which `LoginName` is
 * made. An annotation with `Record<string, Login>` would turn that type into any string.
 */
const logins = {
  inventory: { account: 'inventory', isStrict: false, id: inventoryId },
  inventoryStrict: { account: 'inventory', isStrict: true },
  backroom: { account: 'backroom', isStrict: true },
  storeManagement: { account: 'storeManagement', isStrict: true, id: ['UsernameToken-27777512', UTILITY] },
  storeTouring: { account: 'storeTouring', isStrict: false, id: inventoryId },
  storeTouringStrict: { account: 'storeTouring', isStrict: true, id: ['UsernameToken-27777511', UTILITY] },
  storeConfiguration: { account: 'storeConfiguration', isStrict: false },
} satisfies Record<string, Login>

export type LoginName = keyof typeof logins

/** Checks the headers, the SOAP envelope and the account of a request, and returns the body's element. */
export function readEnvelope(request: SimulatedRequest, action: string, login: LoginName): XmlElement {
  const { method, headers, body } = request
  if (method !== 'POST') throw new Refusal(`SOAP takes POST, not ${method}`, 405)
  // Compares only the start, because a charset may follow the type.
  if (!headers['content-type']?.startsWith('text/xml'))
    throw new Refusal(`SOAP 1.1 takes text/xml, not ${headers['content-type']}`, 415)
  if (headers.soapaction !== action)
    throw new Refusal(`The SOAPAction must be "${action}", not "${headers.soapaction}"`)
  const envelope = readXml(body)
  if (envelope.name !== 'Envelope' || envelope.namespace !== SOAP)
    throw new Refusal('That is no SOAP 1.1 envelope')
  // The login is checked before the body is sought, so a wrong account gets 401 even if the body
  // is missing, too. A missing header needs no check here, as `logIn` takes undefined.
  logIn(child(envelope, 'Header', SOAP), logins[login])
  const content = child(envelope, 'Body', SOAP)
  if (!content) throw new Refusal('The envelope has no body')
  return content
}

function logIn(header: XmlElement | undefined, { account, isStrict, id }: Login) {
  // `child` returns undefined for an undefined parent. A gap anywhere in this chain therefore ends
  // in the one refusal below.
  const security = child(header, 'Security', SECURITY)
  const token = child(security, 'UsernameToken', SECURITY)
  const password = child(token, 'Password', SECURITY)
  if (!security || !token || !password) throw new Refusal('The header holds no UsernameToken', 401)
  const known = settings.accounts[account]
  if (child(token, 'Username', SECURITY)?.text !== known.name || password.text !== known.password)
    throw new Refusal(`That is not the account "${account}"`, 401)
  if (password.attributes.Type?.value !== PASSWORD_TEXT)
    throw new Refusal('The password must be of the type PasswordText', 401)
  // Holds in both directions: a strict login needs the value "1", and the others must not send it.
  // For them a missing attribute or "0" is right.
  if ((security.attributes.mustUnderstand?.value === '1') !== isStrict)
    throw new Refusal(`mustUnderstand must ${isStrict ? '' : 'not '}be set`)
  const { Id } = token.attributes
  // Attributes are kept by local name, so the namespace needs its own comparison. If the login has
  // no `id`, both sides must be undefined, which means that the token may carry no `Id`.
  if (Id?.value !== id?.[0] || Id?.namespace !== id?.[1])
    throw new Refusal(`The token's Id must be ${id ?? 'missing'}`)
}

/**
 * Only the outermost names of `content` get the prefix and namespace; what lies within is written
 * by `writeXml` without either. Each outermost value must be a record, since `writeXml` goes
 * through its entries.
 */
export const soapReply = (content: object): SimulatedResponse => ({
  status: 200,
  headers: { 'content-type': 'text/xml; charset=utf-8' },
  body: `<?xml version="1.0" encoding="UTF-8"?><soapenv:Envelope xmlns:soapenv="${SOAP}"><soapenv:Header/><soapenv:Body>${prefixed(content)}</soapenv:Body></soapenv:Envelope>`,
})

/** Real servers write the reply's element with a prefix. */
const prefixed = (content: object) =>
  Object.entries(content)
    .map(
      ([name, value]) =>
        `<ns2:${name} xmlns:ns2="${settings.soapNamespace}/replies">${writeXml(value)}</ns2:${name}>`,
    )
    .join('')
