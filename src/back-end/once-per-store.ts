import { appCache } from '@/core/app-cache'
import { user, type UserDetails } from '@/core/user'

/**
 * Asks a store only once: the answer is kept until the associate works in another store. An empty list is not kept.
 */
export async function oncePerStore<T>(
  key: string,
  { site, country }: UserDetails,
  ask: () => Promise<T>,
): Promise<T> {
  const known = appCache().get<T>(key)
  if (known) return known
  const answer = await ask()
  // The associate may have signed in at another store while the request was under way.
  const now = user.getUser()
  const isEmpty = Array.isArray(answer) && !answer.length
  if (!isEmpty && now.site === site && now.country === country) appCache().add(key, answer)
  return answer
}
