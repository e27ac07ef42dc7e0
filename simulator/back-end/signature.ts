import { createDecipheriv, createHmac } from 'node:crypto'
import { Refusal, type SimulatedRequest } from '../types.ts'
import type { Store } from '../store.ts'
import { settings } from './settings.ts'

const DATE = /^(0\d|1[0-2])\/([0-2]\d|3[01])\/\d{4} ([01]\d|2[0-3]):[0-5]\d:[0-5]\d (am|pm)$/

const { signing } = settings
const consumerId = decipher(signing.encryptedConsumerId)
const appHashKey = decipher(signing.encryptedAppHashKey)

/** Checks who calls, and that the path arrived as it was signed. */
export function checkSignature({ method, headers }: SimulatedRequest, path: string, store: Store) {
  const date = headers['kvt-svc-date'] ?? ''
  if (!DATE.test(date)) throw new Refusal(`"${date}" is no date of a signed request`, 401)
  const hash = createHmac('sha256', appHashKey)
    .update(method + date + path)
    .digest('base64')
  if (headers['kvt-svc-hash'] !== hash) throw new Refusal(`The hash does not fit ${method} ${path}`, 401)
  const user = [store.user, ...store.associates].find(({ userid }) => userid === headers['kvt-svc-userid'])
  if (!user) throw new Refusal(`Nobody here is called "${headers['kvt-svc-userid']}"`, 401)
  const expected = {
    'kvt-svc-consumerid': consumerId,
    'kvt-svc-countrycode': store.country,
    'kvt-svc-storenumber': store.site,
  }
  for (const [name, value] of Object.entries(expected)) {
    if (headers[name] !== value) throw new Refusal(`${name} must be "${value}", not "${headers[name]}"`, 401)
  }
  // The host container knows the domain in capitals.
  const domain = headers['kvt-svc-domain']
  if (domain?.toLowerCase() !== user.domain.toLowerCase())
    throw new Refusal(`${user.userid} belongs to "${user.domain}", not "${domain}"`, 401)
  checkCredential(headers, user)
}

function checkCredential(headers: SimulatedRequest['headers'], { token, password }: Store['user']) {
  const { 'kvt-svc-usertoken': sentToken, 'kvt-svc-pwd': sentPassword } = headers
  if (sentToken !== undefined) {
    if (sentToken !== token) throw new Refusal('That is not the token of the user', 401)
  } else if (sentPassword === undefined || decipher(sentPassword) !== password) {
    throw new Refusal('That is not the encrypted password of the user', 401)
  }
}

function decipher(text: string): string {
  const bytes = Buffer.from(text, 'base64')
  const key = Buffer.from(signing.encryptionKey, 'base64')
  try {
    const cipher = createDecipheriv('aes-256-cbc', key, bytes.subarray(0, 16))
    return cipher.update(bytes.subarray(16), undefined, 'utf8') + cipher.final('utf8')
  } catch {
    throw new Refusal('That is not encrypted as agreed', 401)
  }
}
