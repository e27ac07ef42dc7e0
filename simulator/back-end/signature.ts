/*
 * Decides whether a signed request comes from a known caller, and refuses it with status 401 if
 * not. `checkSignature` looks at the date, the hash, the caller's fixed headers and the user, in
 * this order. The consumer id and the key of the hash are deciphered once, when the module loads,
 * by the same function that later reads passwords. Settings that can't be deciphered therefore
 * stop the import itself.
 */
import { createDecipheriv, createHmac } from 'node:crypto'
import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest } from '../types.ts'
import { checkHeaders } from './headers.ts'
import { settings } from './settings.ts'

/**
 * Month, day and year, then an hour from 00 to 23 that is still followed by am or pm, as in
 * "15:04:05 pm".
 */
const DATE = /^(0\d|1[0-2])\/([0-2]\d|3[01])\/\d{4} ([01]\d|2[0-3]):[0-5]\d:[0-5]\d (am|pm)$/

const { signing } = settings
const consumerId = decipher(signing.encryptedConsumerId)
const appHashKey = decipher(signing.encryptedAppHashKey)

/** Checks the caller's headers, and that the signature fits the path. */
export function checkSignature(request: SimulatedRequest, path: string, store: Store) {
  const { method, headers } = request
  const date = headers['kvt-svc-date'] ?? ''
  if (!DATE.test(date)) throw new Refusal(`"${date}" is no date of a signed request`, 401)
  // The signed text is method, date and path, joined in this order without separators. The caller
  // must sign the date exactly as it stands in the header.
  const hash = createHmac('sha256', appHashKey)
    .update(method + date + path)
    .digest('base64')
  if (headers['kvt-svc-hash'] !== hash) throw new Refusal(`The hash does not fit ${method} ${path}`, 401)
  const caller = {
    'kvt-svc-consumerid': consumerId,
    'kvt-svc-countrycode': store.country,
    'kvt-svc-storenumber': store.site,
  }
  checkHeaders(request, caller, 401)
  checkUser(headers, store)
}

/** An associate whom the store doesn't know may belong to another store, and needs a credential, too. */
function checkUser(headers: SimulatedRequest['headers'], { associates }: Store) {
  const userid = headers['kvt-svc-userid']
  if (!userid) throw new Refusal('The request does not tell who asks', 401)
  const user = associates.find((known) => known.userid === userid)
  // There is no record to compare with, so `checkCredential` only asks that a token is there or
  // that the password can be deciphered.
  if (!user) return checkCredential(headers)
  // The host container writes the domain in capitals.
  const domain = headers['kvt-svc-domain']
  if (domain?.toLowerCase() !== user.domain.toLowerCase())
    throw new Refusal(`${user.userid} belongs to "${user.domain}", not "${domain}"`, 401)
  checkCredential(headers, user)
}

/**
 * A token goes first: if there is one, the password isn't looked at. Their values are compared
 * only if the user is `known`.
 */
function checkCredential(headers: SimulatedRequest['headers'], known?: Store['user']) {
  const { 'kvt-svc-usertoken': token, 'kvt-svc-pwd': password } = headers
  if (token !== undefined) {
    if (known && token !== known.token) throw new Refusal('That is not the token of the user', 401)
    return
  }
  if (password === undefined) throw new Refusal('There is neither a token nor a password', 401)
  const clear = decipher(password)
  if (known && clear !== known.password) throw new Refusal('That is not the password of the user', 401)
}

/**
 * The text is base64. Its first 16 bytes are the initialization vector and the rest is the
 * encrypted text. AES-256 needs a key of 32 bytes.
 */
function decipher(text: string): string {
  const bytes = Buffer.from(text, 'base64')
  const key = Buffer.from(signing.encryptionKey, 'base64')
  // Node throws on a short vector, a key of the wrong length or bad padding. All of these become
  // the same refusal.
  try {
    const cipher = createDecipheriv('aes-256-cbc', key, bytes.subarray(0, 16))
    return cipher.update(bytes.subarray(16), undefined, 'utf8') + cipher.final('utf8')
  } catch {
    throw new Refusal('That is not encrypted as agreed', 401)
  }
}
