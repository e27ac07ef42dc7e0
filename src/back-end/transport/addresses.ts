import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'

/** The name of a family of REST services in the settings. */
export type DomainKey = keyof typeof settings.services

/** The address of these REST services, or "" if this deployment has none. */
export function getURL(domain: DomainKey, country = ''): string {
  const { Vesk } = settings.services
  if (domain === 'Vesk') return (country.toLowerCase() === 'uk' && Vesk.uk) || Vesk.us
  return settings.services[domain]
}

/** The address of the store's own server. */
export function buildUrl(
  { site, country }: Pick<UserDetails, 'site' | 'country'>,
  isHealthCheck = false,
): string {
  const store = `s${fiveDigits(site)}`
  const lowerCase = country.toLowerCase()
  const place = [store, lowerCase === 'gb' ? 'uk' : lowerCase, settings.storeDomain].join('.')
  return isHealthCheck ? `https://wsp.${place}:61000` : `https://isp.${place}:60402/services`
}

export const fiveDigits = (site: string) => `00000${site}`.slice(-5)

export const isInternalNetwork = () => settings.environment.endsWith('int')
