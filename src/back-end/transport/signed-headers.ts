/*
 * Chooses the headers for a REST request by its target domain, its user and the flags of the
 * request. The default set signs method, date and path with a decrypted key and names the user,
 * and extras for single domains are laid over it. The caller's headers come last. The path passed
 * in must be the very text that is sent, since the signature covers it.
 */
import dayjs from 'dayjs'
import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'
import { isInternalNetwork, type DomainKey } from './addresses'
import { Encryption } from './encryption'
import { withHeaders, type Headers } from './http'

export interface SignedRequest {
  dpdomain: DomainKey
  method: string
  user: UserDetails
  headers?: Headers
  ignoreDefaultHeaders?: boolean
  logMsg?: string
  timezone?: string
  auditId?: string
  AuditType?: string
}

/**
 * Builds the headers that each family of REST services expects. The caller's own headers replace those of the same
 * name.
 */
export function signedHeaders(request: SignedRequest, path: string, baseUrl: string): Headers {
  const { dpdomain, logMsg, timezone, ignoreDefaultHeaders } = request
  const isDownstock = dpdomain === 'Downstock' || dpdomain === 'DownstockImageFailover'
  // This returns before any signing, so these two domains get no user or store headers unless the
  // caller brings them.
  if (isDownstock && !logMsg) return withHeaders({ 'kvt-api-key': settings.downstockApiKey }, request.headers)
  const headers: Headers = ignoreDefaultHeaders ? {} : defaultHeaders(request, path, baseUrl)
  if (!ignoreDefaultHeaders && dpdomain === 'Receiving') headers.timezone = timezone
  if (dpdomain === 'APIM') headers['KVT-API-KEY'] = settings.apimClientId
  if (dpdomain.includes('InvAudit')) Object.assign(headers, auditHeaders(request))
  return withHeaders(headers, request.headers)
}

function defaultHeaders({ dpdomain, method, user, logMsg }: SignedRequest, path: string, baseUrl: string) {
  // A log message stands in for the whole set: no signature, user or password goes along.
  if (logMsg) return { 'KVT-SVC-LogMsg': logMsg }
  // The hash covers the same date string that goes out in the date header, so both must come from
  // one call.
  const { consumerId, appHashKey, date } = signingMaterial()
  const headers: Headers = {
    'KVT-SVC-ConsumerId': consumerId,
    'KVT-SVC-CountryCode': user.country,
    'KVT-SVC-Date': date,
    'KVT-SVC-Domain': user.domain,
    'KVT-SVC-Hash': Encryption.createHMAC(appHashKey, method + date + path),
    'KVT-SVC-LanguageCode': user.language,
    'KVT-SVC-StoreNumber': user.site,
    'KVT-SVC-Userid': user.userid,
  }
  // This sets either the password or the token, never both.
  if (user.token === '') headers['KVT-SVC-Pwd'] = sentPassword(user.password, baseUrl)
  else headers['KVT-SVC-UserToken'] = user.token
  if (dpdomain === 'Feedback' || dpdomain === 'Mobility') headers['KVT-SVC-ServiceName'] = 'feedback.crud'
  return headers
}

function auditHeaders({ dpdomain, user, auditId, AuditType }: SignedRequest): Headers {
  // Other domains with InvAudit in their name get the rest without AuditType, because spreading
  // false adds no key.
  const hasType = dpdomain === 'InvAudit.RestServices' || dpdomain === 'InvAudit.AuditSchedule'
  return {
    AuditId: auditId,
    StoreNumber: user.site,
    CountryCode: user.country,
    UserId: user.userid,
    Division: '1',
    ...(hasType && { AuditType }),
  }
}

/** The internal network expects the password unencrypted. */
function sentPassword(password: string, baseUrl: string): string {
  const isClear = isInternalNetwork() || baseUrl.includes('homeoffice')
  return isClear ? password : Encryption.encrypt(password)
}

let material: { consumerId: string; appHashKey: string; date: string } | undefined

/** The keys are decrypted at first use and kept for the run. So is the date. */
function signingMaterial() {
  // If a decryption throws, nothing is stored and the next call tries again.
  material ??= {
    consumerId: Encryption.decrypt(settings.signing.encryptedConsumerId),
    appHashKey: Encryption.decrypt(settings.signing.encryptedAppHashKey),
    date: dayjs().format('MM/DD/YYYY HH:mm:ss a'),
  }
  return material
}
